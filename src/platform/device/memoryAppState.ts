// App state that tests set.
import type { AppState, AppStateValue } from './AppState.ts';
import { listeners } from './listeners.ts';

export interface MemoryAppState extends AppState {
  set(state: AppStateValue): void;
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
    exit: () => true,
  };
}
