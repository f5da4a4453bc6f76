// Everything that the app takes from the device. `Links.ts` says what a service offers, `browserLinks.ts` is the one that
// start-up puts in place, `memoryLinks.ts` that of the tests; and so for every service.
import { port } from '#platform/port.ts';
import type { AppState } from './AppState.ts';
import type { Appearance } from './Appearance.ts';
import type { AuthManager } from './AuthManager.ts';
import type { Clipboard } from './Clipboard.ts';
import type { DeviceInfo } from './DeviceInfo.ts';
import type { Files } from './Files.ts';
import type { GlobalErrors } from './GlobalErrors.ts';
import type { Haptics } from './Haptics.ts';
import type { KeyValueStorage } from './KeyValueStorage.ts';
import type { Links } from './Links.ts';
import type { NetworkState } from './NetworkState.ts';
import type { Notifications } from './Notifications.ts';
import type { SafeArea } from './SafeArea.ts';
import type { SecureRandom } from './SecureRandom.ts';
import type { Sounds } from './Sounds.ts';
import type { WeChat } from './WeChat.ts';
import type { Windows } from './Windows.ts';

export interface Device {
  keyValue: KeyValueStorage;
  /** Secrets, encrypted at rest. Its keys share nothing with those of `keyValue`. */
  protectedStorage: KeyValueStorage;
  files: Files;
  notifications: Notifications;
  appState: AppState;
  network: NetworkState;
  appearance: Appearance;
  safeArea: SafeArea;
  info: DeviceInfo;
  haptics: Haptics;
  sounds: Sounds;
  clipboard: Clipboard;
  links: Links;
  globalErrors: GlobalErrors;
  random: SecureRandom;
  windows: Windows;
  /** null where the device has no such side, as in a browser. */
  authManager: AuthManager | null;
  /** null where the device can't reach the WeChat SDK, as in a browser. */
  weChat: WeChat | null;
}

export const device = port<Device>('device');
