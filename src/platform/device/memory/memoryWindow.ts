// A window whose surroundings the tests set: seen or hidden, light or dark, with or without a network, and errors that nobody
// caught.
import type {
  Appearance,
  AppState,
  AppStateValue,
  ColorScheme,
  GlobalErrorHandler,
  GlobalErrors,
  NetworkState,
  NetworkStatus,
} from '#platform/device/device.ts';
import { listeners } from '#platform/listeners.ts';

export interface MemoryAppState extends AppState {
  set(state: AppStateValue): void;
  /** Tells the present state once more. */
  notify(): void;
}

export function memoryAppState(): MemoryAppState {
  let state: AppStateValue = 'active';
  const { subscribe, notify } = listeners<AppStateValue>();
  return {
    current: () => state,
    subscribe,
    set(next) {
      if (next === state) return;
      state = next;
      notify(next);
    },
    notify: () => notify(state),
    exit: () => true,
  };
}

export interface MemoryAppearance extends Appearance {
  setSystem(scheme: ColorScheme): void;
}

export function memoryAppearance(): MemoryAppearance {
  let system: ColorScheme = 'light';
  let override: ColorScheme | null = null;
  const { subscribe, notify } = listeners<ColorScheme>();
  const current = () => override ?? system;
  const change = (run: () => void) => {
    const before = current();
    run();
    if (current() !== before) notify(current());
  };
  return {
    current,
    subscribe,
    override: (scheme) => change(() => (override = scheme)),
    darken: () => () => {},
    setSystem: (scheme) => change(() => (system = scheme)),
  };
}

export interface MemoryNetworkState extends NetworkState {
  set(isConnected: boolean): void;
}

export function memoryNetworkState(): MemoryNetworkState {
  let isConnected = true;
  const { subscribe, notify } = listeners<NetworkStatus>();
  return {
    fetch: () => Promise.resolve({ isConnected }),
    subscribe,
    set(next) {
      if (next === isConnected) return;
      isConnected = next;
      notify({ isConnected });
    },
  };
}

export interface MemoryGlobalErrors extends GlobalErrors {
  raise(error: unknown, isFatal: boolean): void;
}

const ignore: GlobalErrorHandler = () => {};

export function memoryGlobalErrors(): MemoryGlobalErrors {
  let handler = ignore;
  return {
    getHandler: () => handler,
    setHandler: (next) => void (handler = next),
    raise: (error, isFatal) => handler(error, isFatal),
  };
}
