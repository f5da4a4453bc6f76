// The device as the Android package offers it: a browser's, but for what the phone itself does better.
import { createBrowserDevice } from '#platform/device/browser/browserDevice.ts';
import type { Appearance, ColorScheme, Device, KeyValueStorage, SafeArea } from '#platform/device/device.ts';
import { listeners } from '#platform/listeners.ts';
import { layers } from '#platform/screen/layers/layers.ts';
import { androidNotifications, type RemindersBridge } from './androidNotifications.ts';
import { androidStorage } from './androidStorage.ts';
import type { FilesBridge } from './filesBridge.ts';
import { androidSystem, onPhoneEvent } from './systemBridge.ts';

interface Bridges {
  kestovaFiles: FilesBridge;
  kestovaReminders: RemindersBridge;
}

const system = androidSystem!;

const androidSafeArea: SafeArea = {
  current() {
    const [top = 0, right = 0, bottom = 0, left = 0] = JSON.parse(system.insets()) as number[];
    return { top, right, bottom, left };
  },
  subscribe: (listener) => onPhoneEvent('insets', () => listener(androidSafeArea.current())),
};

/** The signs in the status bar follow the app's theme. */
function androidAppearance(): Appearance {
  const { subscribe, notify } = listeners<ColorScheme>();
  let override: ColorScheme | null = null;
  const current = () => override ?? (system.isDark() ? 'dark' : 'light');
  const report = () => {
    system.setBars(current() === 'dark');
    notify(current());
  };
  onPhoneEvent('appearance', report);
  return {
    current,
    subscribe,
    override(scheme) {
      override = scheme;
      report();
    },
  };
}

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
  const { kestovaFiles: files, kestovaReminders: reminders } = globalThis as unknown as Bridges;
  const browser = await createBrowserDevice();
  Object.assign(globalThis, { kestovaBack: () => layers.back() });
  return {
    ...browser,
    keyValue: androidTexts(files, 'plain'),
    protectedStorage: androidTexts(files, 'secret'),
    databases: { ...browser.databases, open: async (path) => androidStorage(files, path) },
    notifications: androidNotifications(reminders),
    safeArea: androidSafeArea,
    appearance: androidAppearance(),
    links: {
      ...browser.links,
      async open(url) {
        if (!system.open(url)) throw new Error(`No program opens this address: ${url}`);
      },
    },
    appState: {
      ...browser.appState,
      exit() {
        system.exit();
        return true;
      },
    },
  };
}
