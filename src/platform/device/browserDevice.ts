// The device as a browser offers it.
import { databasePaths, removeDatabase } from '#platform/objectdb/indexedDbStorage.ts';
import { browserAppearance } from './browserAppearance.ts';
import { browserAppState } from './browserAppState.ts';
import { browserClipboard } from './browserClipboard.ts';
import { browserDeviceInfo } from './browserDeviceInfo.ts';
import { browserFileTree } from './browserFileTree.ts';
import { browserGlobalErrors } from './browserGlobalErrors.ts';
import { browserHaptics } from './browserHaptics.ts';
import { browserKeyValueStorage } from './browserKeyValueStorage.ts';
import { browserLinks } from './browserLinks.ts';
import { browserNetworkState } from './browserNetworkState.ts';
import { browserNotifications } from './browserNotifications.ts';
import { browserProtectedStorage } from './browserProtectedStorage.ts';
import { browserSafeArea } from './browserSafeArea.ts';
import { browserSounds } from './browserSounds.ts';
import { browserWindows } from './browserWindows.ts';
import type { Device } from './device.ts';
import { deviceDatabase } from './deviceDatabase.ts';
import { filesOnTree } from './filesOnTree.ts';
import { secureRandom } from './SecureRandom.ts';
import { startServiceWorker } from './serviceWorker.ts';

/**
 * Builds the browser's services and hands them over as one object. Key-value storage, secrets,
 * notifications and device info all get the same database opener. The promise resolves only once
 * the device info is there. Each call sets up new window listeners and another probe element for
 * the insets, so a second call would double them.
 */
export async function createBrowserDevice(): Promise<Device> {
  // Not awaited: the device is ready without waiting for the registration.
  void startServiceWorker();
  const database = deviceDatabase();
  // Made before the object because `keyValue` needs this same instance: its `clear` empties the
  // secrets before its own texts.
  const protectedStorage = browserProtectedStorage(database);
  return {
    keyValue: browserKeyValueStorage(database, protectedStorage),
    protectedStorage,
    files: filesOnTree({
      tree: browserFileTree,
      databases: { databasePaths, removeDatabase },
      // Wrapped because browsers reject `fetch` with an illegal invocation when it is called as a
      // method of another object.
      fetch: (url) => fetch(url),
    }),
    notifications: browserNotifications(database),
    appState: browserAppState,
    network: browserNetworkState,
    appearance: browserAppearance(),
    safeArea: browserSafeArea(),
    info: await browserDeviceInfo(database),
    haptics: browserHaptics,
    sounds: browserSounds(),
    clipboard: browserClipboard,
    links: browserLinks(),
    globalErrors: browserGlobalErrors(),
    random: secureRandom,
    windows: browserWindows,
    authManager: null,
    weChat: null,
  };
}
