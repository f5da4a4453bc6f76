// A window that can be seen is "active", as on Android. Browsers know no state like "inactive", a system sheet over the app.
import type { AppState, AppStateValue } from './AppState.ts';

const current = (): AppStateValue => (document.visibilityState === 'visible' ? 'active' : 'background');

export const browserAppState: AppState = {
  current,
  subscribe(listener) {
    const report = () => listener(current());
    document.addEventListener('visibilitychange', report);
    return () => document.removeEventListener('visibilitychange', report);
  },
  exit() {
    window.close();
    // Browsers let only some windows close themselves, and say so nowhere else.
    return window.closed;
  },
};
