// The device as the Android package offers it: a browser's, but for what the phone itself does better.
import { createBrowserDevice } from '#platform/device/browser/browserDevice.ts';
import type { Device, Widgets } from '#platform/device/device.ts';
import { filesOnTree } from '#platform/device/Files.ts';
import { layers } from '#platform/screen/layers/layers.ts';
import { androidNotifications, type RemindersBridge } from './androidNotifications.ts';
import {
  androidAppearance,
  androidClipboard,
  androidDeviceInfo,
  androidLinks,
  androidSafeArea,
  androidSettings,
} from './androidSystem.ts';
import { androidAlbum, androidSharing, type PicturesBridge } from './androidPictures.ts';
import { phoneDatabases } from './phoneDatabases.ts';
import { type FilesBridge, phoneFiles } from './phoneFiles.ts';
import { installationId, phoneKeyValueStorage, phoneTexts } from './phoneTexts.ts';
import { androidSystem } from './systemBridge.ts';

interface WidgetsBridge {
  /** JSON: a `WidgetContent`. */
  show(content: string): void;
  canPin(): boolean;
  pinToday(): boolean;
  pinWeek(): boolean;
}

interface Bridges {
  kestovaFiles: FilesBridge;
  kestovaPictures: PicturesBridge;
  kestovaReminders: RemindersBridge;
  kestovaWidgets: WidgetsBridge;
}

const system = androidSystem!;

/** The phone draws them itself, from what it gets here. */
const androidWidgets = (bridge: WidgetsBridge): Widgets => ({
  show: (content) => bridge.show(JSON.stringify(content)),
  isSupported: async () => bridge.canPin(),
  pinTodayWidget: async () => bridge.pinToday(),
  pinWeekWidget: async () => bridge.pinWeek(),
});

export async function createAndroidDevice(): Promise<Device> {
  const bridges = globalThis as unknown as Bridges;
  const { kestovaPictures: pictures } = bridges;
  const tree = phoneFiles(bridges.kestovaFiles);
  const databases = phoneDatabases(tree);
  const files = filesOnTree({ tree, databases, fetch: (url) => fetch(url) });
  const protectedStorage = phoneTexts(tree, 'secrets');
  const browser = await createBrowserDevice();
  Object.assign(globalThis, { kestovaBack: () => layers.back() });
  return {
    ...browser,
    keyValue: phoneKeyValueStorage(tree, protectedStorage),
    protectedStorage,
    files,
    databases,
    photos: { ...browser.photos, ...androidAlbum(pictures, files) },
    sharing: androidSharing(pictures, files),
    notifications: androidNotifications(bridges.kestovaReminders),
    widgets: androidWidgets(bridges.kestovaWidgets),
    safeArea: androidSafeArea(system),
    appearance: androidAppearance(system),
    info: androidDeviceInfo(system, browser.info, installationId(tree)),
    links: androidLinks(system),
    clipboard: androidClipboard(system),
    systemSettings: {
      ...androidSettings(system),
      isCameraBlocked: async () => pictures.isCameraBlocked(),
    },
    updates: null,
    appState: {
      ...browser.appState,
      exit() {
        system.exit();
        return true;
      },
    },
  };
}
