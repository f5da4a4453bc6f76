// The device of the tests: nothing leaves memory. A service has handles to set and to look at where tests need them.
import {
  type Clipboard,
  type Device,
  type DeviceInfo,
  type Haptics,
  type Links,
  type Photos,
  type SafeArea,
  secureRandom,
  type Sounds,
  type Windows,
} from '#platform/device/device.ts';
import type { DatabaseFolder } from '#platform/device/Files.ts';
import { WeChat } from '#platform/device/WeChat.ts';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { type MemoryFiles, memoryFiles } from './memoryFiles.ts';
import { type MemoryKeyValueStorage, memoryKeyValueStorage } from './memoryKeyValueStorage.ts';
import { type MemoryNotifications, memoryNotifications } from './memoryNotifications.ts';
import { type MemoryWeChat, memoryWeChat } from './memoryWeChat.ts';
import {
  type MemoryAppearance,
  memoryAppearance,
  type MemoryAppState,
  memoryAppState,
  type MemoryGlobalErrors,
  memoryGlobalErrors,
  type MemoryNetworkState,
  memoryNetworkState,
} from './memoryWindow.ts';

export interface MemoryDevice extends Device {
  keyValue: MemoryKeyValueStorage;
  protectedStorage: MemoryKeyValueStorage;
  files: MemoryFiles;
  notifications: MemoryNotifications;
  appState: MemoryAppState;
  network: MemoryNetworkState;
  appearance: MemoryAppearance;
  globalErrors: MemoryGlobalErrors;
  /** What `weChat` speaks to. */
  weChatSdk: MemoryWeChat;
}

const noDatabases: DatabaseFolder = {
  databasePaths: () => Promise.resolve([]),
  removeDatabase: () => Promise.resolve(),
};

interface Settings {
  /** The clock of the notifications, epoch milliseconds. */
  now?: () => number;
  databases?: DatabaseFolder;
}

export function createMemoryDevice({
  now = () => Date.now(),
  databases = noDatabases,
}: Settings = {}): MemoryDevice {
  const protectedStorage = memoryKeyValueStorage();
  const weChatSdk = memoryWeChat();
  return {
    keyValue: memoryKeyValueStorage(protectedStorage),
    protectedStorage,
    files: memoryFiles(databases),
    databases: { ...databases, open: async () => memoryStorage() },
    notifications: memoryNotifications(now),
    appState: memoryAppState(),
    network: memoryNetworkState(),
    appearance: memoryAppearance(),
    safeArea: memorySafeArea(),
    info: memoryDeviceInfo(),
    haptics: memoryHaptics(),
    sounds: memorySounds(),
    clipboard: memoryClipboard(),
    photos: memoryPhotos(),
    sharing: null,
    links: memoryLinks(),
    globalErrors: memoryGlobalErrors(),
    random: secureRandom,
    windows: memoryWindows(),
    updates: { install: async () => true },
    systemSettings: null,
    widgets: null,
    authManager: null,
    weChat: new WeChat(weChatSdk, secureRandom),
    weChatSdk,
  };
}

function memoryDeviceInfo(): DeviceInfo {
  return {
    appVersion: '1.0.0',
    buildNumber: '1',
    model: 'Test phone',
    brand: 'Test',
    osVersion: '34',
    isTablet: false,
    pixelRatio: 2,
    installerPackage: '',
    getDeviceName: () => Promise.resolve('Phone of a test'),
    getUniqueId: () => Promise.resolve('test-device'),
  };
}

const memorySafeArea = (): SafeArea => ({
  current: () => ({ top: 0, bottom: 0, left: 0, right: 0 }),
  subscribe: () => () => {},
});

const memoryHaptics = (): Haptics => ({ trigger() {} });

const memorySounds = (): Sounds => ({
  load: async () => ({ duration: 0.8, channelCount: 1, play() {}, release() {} }),
});

const memoryClipboard = (): Clipboard => ({ write: async () => true });

/** Photos of the tests: the user never chooses one. */
const memoryPhotos = (): Photos => ({ choose: async () => [], hasAlbum: true, save: async () => {} });

/** Links of the tests: none arrives, and those that the app opens lead nowhere. */
const memoryLinks = (): Links => ({
  open: async () => {},
  getInitialUrl: () => null,
  subscribe: () => () => {},
});

/** Windows of the tests: whoever is given the same device is a window of it. */
function memoryWindows(): Windows {
  const turns = new Map<string, ReturnType<typeof takeTurns>>();
  return {
    inTurn(name, work) {
      const inTurn = turns.get(name) ?? takeTurns();
      turns.set(name, inTurn);
      return inTurn(work);
    },
  };
}
