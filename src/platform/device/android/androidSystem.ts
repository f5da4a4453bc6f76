// The phone as the system shows it to the app: its window, its facts, its other apps and its settings.
import type {
  Appearance,
  Clipboard,
  ColorScheme,
  DeviceInfo,
  Links,
  SafeArea,
  SystemSettings,
} from '#platform/device/device.ts';
import { listeners } from '#platform/listeners.ts';
import { onPhoneEvent, type SystemBridge } from './systemBridge.ts';

export function androidSafeArea(bridge: SystemBridge): SafeArea {
  const current = () => {
    const [top = 0, right = 0, bottom = 0, left = 0] = JSON.parse(bridge.insets()) as number[];
    return { top, right, bottom, left };
  };
  // Elsewhere the browser itself tells style sheets.
  const tellStyles = () =>
    document.documentElement.style.setProperty('--inset-bottom', `${current().bottom}px`);
  tellStyles();
  onPhoneEvent('insets', tellStyles);
  return { current, subscribe: (listener) => onPhoneEvent('insets', () => listener(current())) };
}

/** The signs in the status bar follow the app's theme, and the dark screens that lie over it. */
export function androidAppearance(bridge: SystemBridge): Appearance {
  const { subscribe, notify } = listeners<ColorScheme>();
  let override: ColorScheme | null = null;
  let darkScreens = 0;
  const current = () => override ?? (bridge.isDark() ? 'dark' : 'light');
  const drawBars = () => bridge.setBars(darkScreens > 0 || current() === 'dark');
  let told = current();
  const report = () => {
    drawBars();
    if (told === current()) return;
    told = current();
    notify(told);
  };
  onPhoneEvent('appearance', report);
  // The page before this one may have ended under a dark screen.
  drawBars();
  return {
    current,
    subscribe,
    override(scheme) {
      override = scheme;
      report();
    },
    darken() {
      darkScreens += 1;
      drawBars();
      return () => {
        darkScreens -= 1;
        drawBars();
      };
    },
  };
}

interface Facts {
  appVersion: string;
  buildNumber: string;
  model: string;
  brand: string;
  /** The number of Android's API. */
  osVersion: string;
  installerPackage: string;
  name: string;
}

/** `window` tells what a browser knows too. */
export function androidDeviceInfo(
  bridge: SystemBridge,
  window: DeviceInfo,
  getUniqueId: DeviceInfo['getUniqueId'],
): DeviceInfo {
  const { name, ...facts } = JSON.parse(bridge.device()) as Facts;
  return {
    ...facts,
    isTablet: window.isTablet,
    get pixelRatio() {
      return window.pixelRatio;
    },
    getDeviceName: () => Promise.resolve(name),
    getUniqueId,
  };
}

export function androidLinks(bridge: SystemBridge): Links {
  const takeLinks = () => JSON.parse(bridge.takeLinks()) as string[];
  const initialUrl = takeLinks().at(-1) ?? null;
  return {
    async open(url) {
      if (!bridge.open(url)) throw new Error(`No program opens this address: ${url}`);
    },
    getInitialUrl: () => initialUrl,
    subscribe(listener) {
      const handOver = () => takeLinks().forEach(listener);
      handOver();
      return onPhoneEvent('link', handOver);
    },
  };
}

/** A window may not use the browser's own. */
export const androidClipboard = (bridge: SystemBridge): Clipboard => ({
  async write(text) {
    bridge.copy(text);
    return true;
  },
});

export const androidSettings = (bridge: SystemBridge): Omit<SystemSettings, 'isCameraBlocked'> => ({
  openApp: async () => bridge.openAppSettings(),
  openNotifications: async () => bridge.openNotificationSettings(),
  openBatteryOptimization: async () => bridge.openBatterySettings(),
  isBatteryOptimized: async () => bridge.isBatteryOptimized(),
});
