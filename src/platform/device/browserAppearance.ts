// The system's light or dark setting as the browser reports it.
import type { Appearance, ColorScheme } from './Appearance.ts';
import { listeners } from './listeners.ts';

/**
 * Answers light or dark from an override held in memory, else from the media query, and notifies
 * subscribers when that answer changes.
 */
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
      // With a dark system, going from null to 'dark' leaves the answer 'dark', so nobody is
      // notified.
      if (current() !== before) notify(current());
    },
  };
}
