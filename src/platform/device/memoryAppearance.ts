// Light or dark as tests set it.
import type { Appearance, ColorScheme } from './Appearance.ts';
import { listeners } from './listeners.ts';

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
    setSystem: (scheme) => change(() => (system = scheme)),
  };
}
