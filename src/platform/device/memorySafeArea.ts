// Window insets that tests set.
import { listeners } from './listeners.ts';
import type { Insets, SafeArea } from './SafeArea.ts';

export interface MemorySafeArea extends SafeArea {
  set(insets: Partial<Insets>): void;
}

export function memorySafeArea(): MemorySafeArea {
  let insets: Insets = { top: 0, bottom: 0, left: 0, right: 0 };
  const { subscribe, notify } = listeners<Insets>();
  return {
    current: () => insets,
    subscribe,
    set(changes) {
      insets = { ...insets, ...changes };
      notify(insets);
    },
  };
}
