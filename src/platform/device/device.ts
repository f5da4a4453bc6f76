// Everything that the app takes from the device, and what each service offers. The three large ones have files of their own,
// with what every kind of device shares. Start-up puts the services of `browser/` in place, tests those of `memory/`.
import { port } from '#platform/port.ts';
import type { Storage } from '#platform/objectdb/Storage.ts';
import type { DatabaseFolder, Files } from './Files.ts';
import type { Notifications } from './Notifications.ts';
import type { WeChat } from './WeChat.ts';

export interface Device {
  keyValue: KeyValueStorage;
  /** Secrets, encrypted at rest. Its keys share nothing with those of `keyValue`. */
  protectedStorage: KeyValueStorage;
  files: Files;
  databases: Databases;
  notifications: Notifications;
  appState: AppState;
  network: NetworkState;
  appearance: Appearance;
  safeArea: SafeArea;
  info: DeviceInfo;
  haptics: Haptics;
  sounds: Sounds;
  clipboard: Clipboard;
  photos: Photos;
  /** null where no such sheet takes a picture. */
  sharing: Sharing | null;
  links: Links;
  globalErrors: GlobalErrors;
  random: SecureRandom;
  windows: Windows;
  /** null where a store brings them, as on a phone. */
  updates: AppUpdates | null;
  /** null where the app can't reach the system's settings, as in a browser. */
  systemSettings: SystemSettings | null;
  /** null where the app has no widgets, as in a browser. */
  widgets: Widgets | null;
  /** null where the device has no such side, as in a browser. */
  authManager: AuthManager | null;
  /** null where the device can't reach the WeChat SDK, as in a browser. */
  weChat: WeChat | null;
}

export const device = port<Device>('device');

/** Small texts of this device, kept across restarts. Every call may reject: storage can be full or refused. */
export interface KeyValueStorage {
  /** null when nothing is stored under the key. */
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(...keys: string[]): Promise<void>;
  clear(): Promise<void>;
}

/** Where the users' databases are kept: each has a path among the files. */
export interface Databases extends DatabaseFolder {
  /** Rejects with a `DatabaseInUseError` while another window has it open, unless it is taken over. */
  open(path: string, options?: { takeOver?: boolean }): Promise<Storage>;
}

/** "inactive": a system sheet lies over the app; only some phones tell. */
export type AppStateValue = 'active' | 'inactive' | 'background';

/** Whether the user has the app before them. */
export interface AppState {
  current(): AppStateValue;
  /**
   * Whenever the user comes back or leaves. A window that was in sight all the while tells "active" once more when they turn to it. Gives
   * back the function that ends the listening.
   */
  subscribe(listener: (state: AppStateValue) => void): () => void;
  /** Closes the app; false where the device does not let an app close itself. */
  exit(): boolean;
}

export interface NetworkStatus {
  isConnected: boolean;
}

/** Whether the device has a network. */
export interface NetworkState {
  fetch(): Promise<NetworkStatus>;
  subscribe(listener: (status: NetworkStatus) => void): () => void;
}

export type ColorScheme = 'light' | 'dark';

/** The system's light or dark setting, with an override by the app. */
export interface Appearance {
  current(): ColorScheme;
  /** null follows the system again. */
  override(scheme: ColorScheme | null): void;
  /** A screen shows that is dark in every theme; what the system draws over it has to suit. Gives back the function that ends it. */
  darken(): () => void;
  subscribe(listener: (scheme: ColorScheme) => void): () => void;
}

export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/** Edges of the window that the system covers, in layout pixels. */
export interface SafeArea {
  current(): Insets;
  subscribe(listener: (insets: Insets) => void): () => void;
}

/** What the device says of itself. */
export interface DeviceInfo {
  readonly appVersion: string;
  readonly buildNumber: string;
  readonly model: string;
  readonly brand: string;
  readonly osVersion: string;
  readonly isTablet: boolean;
  /** Screen pixels for one layout pixel. */
  readonly pixelRatio: number;
  /** Empty where nobody tells which store installed the app. */
  readonly installerPackage: string;
  getDeviceName(): Promise<string>;
  /** Stays the same for this installation. */
  getUniqueId(): Promise<string>;
}

export type HapticKind = 'impactLight' | 'impactMedium' | 'impactHeavy';

/** Short vibrations that answer a touch. */
export interface Haptics {
  trigger(kind: HapticKind): void;
}

export interface LoadedSound {
  /** Seconds. */
  readonly duration: number;
  readonly channelCount: number;
  play(): void;
  release(): void;
}

/** Short sounds that come with the app. */
export interface Sounds {
  /** Rejects when the file is missing or can't be played. */
  load(fileName: string): Promise<LoadedSound>;
}

/** The system clipboard. */
export interface Clipboard {
  /** False when the system refuses. */
  write(text: string): Promise<boolean>;
}

/** The user's photos, and the album for pictures of the app. */
export interface Photos {
  /**
   * The photos as they are, in the order of choice: addresses of this window, or paths of `files`. None when the user thinks
   * better of it; a device may let them choose more than `limit`. A browser opens its chooser only soon after a touch.
   */
  choose(limit: number): Promise<string[]>;
  /** False where `save` can only download. */
  readonly hasAlbum: boolean;
  /** Takes addresses and paths as above. Makes the album if there is none of that name. */
  save(picture: string, album: string): Promise<void>;
}

/** The system's sheet that hands something to another app. */
export interface Sharing {
  /**
   * `picture`: a PNG, as `Photos` takes them. Resolves when the sheet has closed; rejects when the user thinks better of it, and in a
   * browser a few seconds after the last touch.
   */
  sharePicture(picture: string, title: string): Promise<void>;
}

/** Addresses that other programs open. */
export interface Links {
  /** Rejects when no program opens it. */
  open(url: string): Promise<void>;
  /** The link that started the app, if one did. */
  getInitialUrl(): string | null;
  /** Links that arrive while the app runs. */
  subscribe(listener: (url: string) => void): () => void;
}

export type GlobalErrorHandler = (error: unknown, isFatal: boolean) => void;

/** Errors that nobody caught. */
export interface GlobalErrors {
  getHandler(): GlobalErrorHandler;
  setHandler(handler: GlobalErrorHandler): void;
}

/** Random numbers that nobody can foretell. */
export interface SecureRandom {
  getBytes(count: number): Uint8Array<ArrayBuffer>;
}

/** Browsers and Node.js offer the same source, so tests use it too. */
export const secureRandom: SecureRandom = {
  getBytes: (count) => crypto.getRandomValues(new Uint8Array(count)),
};

/** The windows in which the app is open on this device. They share its storage. */
export interface Windows {
  /** Waits while another window does work of that name. */
  inTurn<T>(name: string, work: () => Promise<T>): Promise<T>;
}

/** The newest version of the app, where the app can fetch it itself. */
interface AppUpdates {
  /** Starts it. False: the server has none that is newer. Rejects when it didn't come. */
  install(): Promise<boolean>;
}

/** The system's own pages about this app. */
export interface SystemSettings {
  openApp(): Promise<void>;
  openNotifications(): Promise<void>;
  openBatteryOptimization(): Promise<void>;
  /** Whether the system may stop the app to save power, and its reminders with it. */
  isBatteryOptimized(this: void): Promise<boolean>;
  /** After a refusal: whether the system asks no more, so that only its settings can allow the camera. */
  isCameraBlocked(): Promise<boolean>;
}

/** Asks the launcher to put a widget of the app on the home screen. False: it was not asked. */
export interface WidgetPinModule {
  isSupported(): Promise<boolean>;
  pinTodayWidget(): Promise<boolean>;
  pinWeekWidget(): Promise<boolean>;
}

/** A ring in the colour of a priority, or what became of the task. */
export type WidgetMark = 'none' | 'low' | 'middle' | 'high' | 'finished' | 'abandoned';

export interface WidgetTask {
  title: string;
  /** "HH:mm"; empty: it takes the whole day. */
  time: string;
  mark: WidgetMark;
}

export interface WidgetContent {
  /** The weekday number that weeks begin with. */
  weekStart: number;
  /** By day, "YYYY-MM-DD". Of a day that is missing nothing is known. */
  days: Record<string, readonly WidgetTask[]>;
}

/** The widgets show today and this week. While the app is closed, they go on to the next day by themselves. */
export interface Widgets extends WidgetPinModule {
  show(this: void, content: WidgetContent): void;
}

/** The phone's own side of the app, such as home-screen widgets, that works for the signed-in user without the screens. */
export interface AuthManager {
  updateBaseUrl(url: string): void;
  /** Kept in memory only. */
  updateToken(token: string): void;
  updateUid(uid: string): void;
}
