// The device as the Android package offers it: a browser's, but for what the phone itself does better.
import { createBrowserDevice } from '#platform/device/browser/browserDevice.ts';
import type { Device, KeyValueStorage } from '#platform/device/device.ts';
import { layers } from '#platform/screen/layers/layers.ts';
import { androidNotifications, type RemindersBridge } from './androidNotifications.ts';
import { androidStorage } from './androidStorage.ts';
import {
  androidAppearance,
  androidClipboard,
  androidDeviceInfo,
  androidLinks,
  androidSafeArea,
  androidSettings,
} from './androidSystem.ts';
import type { FilesBridge } from './filesBridge.ts';
import { androidWidgets, type WidgetsBridge } from './androidWidgets.ts';
import { androidSystem } from './systemBridge.ts';

interface Bridges {
  kestovaFiles: FilesBridge;
  kestovaReminders: RemindersBridge;
  kestovaWidgets: WidgetsBridge;
}

const system = androidSystem!;

function androidTexts(bridge: FilesBridge, kind: string): KeyValueStorage {
  const name = (key: string) => `${kind} ${key}`;
  return {
    get: async (key) => bridge.text(name(key)) ?? null,
    set: async (key, value) => bridge.setText(name(key), value),
    remove: async (...keys) => keys.forEach((key) => bridge.removeText(name(key))),
    clear: () => Promise.reject(new Error('Not built yet')),
  };
}

export async function createAndroidDevice(): Promise<Device> {
  const bridges = globalThis as unknown as Bridges;
  const { kestovaFiles: files } = bridges;
  const browser = await createBrowserDevice();
  Object.assign(globalThis, { kestovaBack: () => layers.back() });
  return {
    ...browser,
    keyValue: androidTexts(files, 'plain'),
    protectedStorage: androidTexts(files, 'secret'),
    databases: { ...browser.databases, open: async (path) => androidStorage(files, path) },
    notifications: androidNotifications(bridges.kestovaReminders),
    widgets: androidWidgets(bridges.kestovaWidgets),
    safeArea: androidSafeArea(system),
    appearance: androidAppearance(system),
    info: androidDeviceInfo(system, browser.info),
    links: androidLinks(system),
    clipboard: androidClipboard(system),
    systemSettings: androidSettings(system),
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
