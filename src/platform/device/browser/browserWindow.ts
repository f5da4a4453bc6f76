// What the browser tells of this window and its surroundings, and how it takes turns with the app's other windows.
import type {
  Appearance,
  AppState,
  AppStateValue,
  ColorScheme,
  GlobalErrorHandler,
  GlobalErrors,
  Insets,
  NetworkState,
  SafeArea,
  Windows,
} from '#platform/device/device.ts';
import { listeners } from '#platform/listeners.ts';

/** A window that can be seen is "active", as on Android. Browsers know no state like "inactive", a system sheet over the app. */
const appState = (): AppStateValue => (document.visibilityState === 'visible' ? 'active' : 'background');

export const browserAppState: AppState = {
  current: appState,
  subscribe(listener) {
    const report = () => listener(appState());
    document.addEventListener('visibilitychange', report);
    window.addEventListener('focus', report);
    return () => {
      document.removeEventListener('visibilitychange', report);
      window.removeEventListener('focus', report);
    };
  },
  exit() {
    window.close();
    // Browsers let only some windows close themselves, and say so nowhere else.
    return window.closed;
  },
};

export function browserAppearance(): Appearance {
  const darkQuery = matchMedia('(prefers-color-scheme: dark)');
  const { subscribe, notify } = listeners<ColorScheme>();
  let override: ColorScheme | null = null;
  const current = () => override ?? (darkQuery.matches ? 'dark' : 'light');
  darkQuery.addEventListener('change', () => {
    if (override === null) notify(current());
  });
  return {
    current,
    subscribe,
    override(scheme) {
      const before = current();
      override = scheme;
      if (current() !== before) notify(current());
    },
    // Browsers see to the signs in their own bars.
    darken: () => () => {},
  };
}

const sides = ['top', 'bottom', 'left', 'right'] as const;

/** Window insets, measured on an element that nobody sees: scripts can't read them directly. */
export function browserSafeArea(): SafeArea {
  const probe = document.createElement('div');
  probe.style.cssText = `position: fixed; visibility: hidden; ${sides
    .map((side) => `padding-${side}: env(safe-area-inset-${side}, 0px);`)
    .join(' ')}`;
  document.documentElement.append(probe);

  function measure(): Insets {
    const style = getComputedStyle(probe);
    const read = (side: string) => Number.parseFloat(style.getPropertyValue(`padding-${side}`)) || 0;
    return { top: read('top'), bottom: read('bottom'), left: read('left'), right: read('right') };
  }

  let insets = measure();
  const { subscribe, notify } = listeners<Insets>();
  function update() {
    const measured = measure();
    if (sides.every((side) => measured[side] === insets[side])) return;
    insets = measured;
    notify(insets);
  }
  window.addEventListener('resize', update);
  // Turning a phone upside down swaps the sides without changing the window's size.
  screen.orientation?.addEventListener('change', update);
  return { current: () => insets, subscribe };
}

const networkStatus = () => ({ isConnected: navigator.onLine });

export const browserNetworkState: NetworkState = {
  fetch: () => Promise.resolve(networkStatus()),
  subscribe(listener) {
    const report = () => listener(networkStatus());
    window.addEventListener('online', report);
    window.addEventListener('offline', report);
    return () => {
      window.removeEventListener('online', report);
      window.removeEventListener('offline', report);
    };
  },
};

const ignore: GlobalErrorHandler = () => {};

/** Errors that reached the window uncaught. The browser prints them itself. */
export function browserGlobalErrors(): GlobalErrors {
  let handler = ignore;
  window.addEventListener('error', ({ error }: ErrorEvent) => {
    // Without an error object it is a notice of the browser, such as a layout observer that was late.
    if (error) handler(error, true);
  });
  window.addEventListener('unhandledrejection', ({ reason }) => handler(reason, false));
  return {
    getHandler: () => handler,
    setHandler(next) {
      handler = next;
    },
  };
}

/** A browser keeps locks for all windows of the app. It frees those of a window that is gone. */
export const browserWindows: Windows = {
  inTurn: async (name, work) => navigator.locks.request(name, work),
};
