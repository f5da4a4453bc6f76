// The device of the tests: nothing leaves memory. A service has handles to set and to look at where tests need them.
import type { Device } from './device.ts';
import type { DatabaseFolder } from './FileTree.ts';
import { type MemoryAppearance, memoryAppearance } from './memoryAppearance.ts';
import { type MemoryAppState, memoryAppState } from './memoryAppState.ts';
import { memoryClipboard } from './memoryClipboard.ts';
import { memoryDeviceInfo } from './memoryDeviceInfo.ts';
import { type MemoryFiles, memoryFiles } from './memoryFiles.ts';
import { type MemoryGlobalErrors, memoryGlobalErrors } from './memoryGlobalErrors.ts';
import { memoryHaptics } from './memoryHaptics.ts';
import { type MemoryKeyValueStorage, memoryKeyValueStorage } from './memoryKeyValueStorage.ts';
import { memoryLinks } from './memoryLinks.ts';
import { type MemoryNetworkState, memoryNetworkState } from './memoryNetworkState.ts';
import { type MemoryNotifications, memoryNotifications } from './memoryNotifications.ts';
import { memorySafeArea } from './memorySafeArea.ts';
import { memorySounds } from './memorySounds.ts';
import { type MemoryWeChat, memoryWeChat } from './memoryWeChat.ts';
import { memoryWindows } from './memoryWindows.ts';
import { secureRandom } from './SecureRandom.ts';
import { WeChat } from './WeChat.ts';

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

interface Settings {
  /** The clock of the notifications, epoch milliseconds. */
  now?: () => number;
  databases?: DatabaseFolder;
}

export function createMemoryDevice({ now = () => Date.now(), databases }: Settings = {}): MemoryDevice {
  const protectedStorage = memoryKeyValueStorage();
  const weChatSdk = memoryWeChat();
  return {
    keyValue: memoryKeyValueStorage(protectedStorage),
    protectedStorage,
    files: memoryFiles(databases),
    notifications: memoryNotifications(now),
    appState: memoryAppState(),
    network: memoryNetworkState(),
    appearance: memoryAppearance(),
    safeArea: memorySafeArea(),
    info: memoryDeviceInfo(),
    haptics: memoryHaptics(),
    sounds: memorySounds(),
    clipboard: memoryClipboard(),
    links: memoryLinks(),
    globalErrors: memoryGlobalErrors(),
    random: secureRandom,
    windows: memoryWindows(),
    authManager: null,
    weChat: new WeChat(weChatSdk, secureRandom),
    weChatSdk,
  };
}
