// The device as a browser offers it. What takes more than a few lines stands in a file of its own.
import { filesOnTree } from '#platform/device/Files.ts';
import {
  type Clipboard,
  type Device,
  type Haptics,
  secureRandom,
  type Sharing,
} from '#platform/device/device.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { databasePaths, indexedDbStorage, removeDatabase } from '#platform/objectdb/indexedDbStorage.ts';
import { browserDeviceInfo } from './browserDeviceInfo.ts';
import { browserFileTree } from './browserFileTree.ts';
import { browserKeyValueStorage, browserProtectedStorage } from './browserKeyValueStorage.ts';
import { browserLinks } from './browserLinks.ts';
import { browserNotifications } from './browserNotifications.ts';
import { browserPhotos } from './browserPhotos.ts';
import { browserSounds } from './browserSounds.ts';
import {
  browserAppearance,
  browserAppState,
  browserGlobalErrors,
  browserNetworkState,
  browserSafeArea,
  browserWindows,
} from './browserWindow.ts';
import { deviceDatabase } from './deviceDatabase.ts';
import { installUpdate } from './serviceWorker.ts';

export async function createBrowserDevice(): Promise<Device> {
  const database = deviceDatabase();
  const protectedStorage = browserProtectedStorage(database);
  const databases = { open: indexedDbStorage, databasePaths, removeDatabase };
  return {
    keyValue: browserKeyValueStorage(database, protectedStorage),
    protectedStorage,
    files: filesOnTree({ tree: browserFileTree, databases, fetch: (url) => fetch(url) }),
    databases,
    notifications: browserNotifications(database),
    appState: browserAppState,
    network: browserNetworkState,
    appearance: browserAppearance(),
    safeArea: browserSafeArea(),
    info: await browserDeviceInfo(database),
    haptics: browserHaptics,
    sounds: browserSounds(),
    clipboard: browserClipboard,
    photos: browserPhotos,
    sharing: browserSharing(),
    links: browserLinks(),
    globalErrors: browserGlobalErrors(),
    random: secureRandom,
    windows: browserWindows,
    updates: { install: installUpdate },
    systemSettings: null,
    widgets: null,
    authManager: null,
    weChat: null,
  };
}

const browserClipboard: Clipboard = {
  async write(text) {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      return false;
    }
  },
};

/** Of the vibration motor. */
const MILLISECONDS = { impactLight: 10, impactMedium: 20, impactHeavy: 40 } as const;

// Desktop browsers have the function too, but no motor.
const hasMotor = 'vibrate' in navigator && navigator.maxTouchPoints > 0;

const browserHaptics: Haptics = {
  trigger(kind) {
    if (hasMotor) navigator.vibrate(MILLISECONDS[kind]);
  },
};

const asFile = (content: BlobPart) => new File([content], 'Kestova.png', { type: 'image/png' });

/** The system's share sheet. Desktop browsers often have none. */
function browserSharing(): Sharing | null {
  if (!('canShare' in navigator) || !navigator.canShare({ files: [asFile('')] })) return null;
  return {
    async sharePicture(picture, title) {
      await navigator.share({ files: [asFile(await readLocalFile(picture))], title });
    },
  };
}
