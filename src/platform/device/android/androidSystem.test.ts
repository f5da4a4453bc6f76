import { expect, test, vi } from 'vitest';
import { androidAppearance } from './androidSystem.ts';
import type { SystemBridge } from './systemBridge.ts';

test('over a dark screen the signs in the status bar are light, whatever the theme does meanwhile', () => {
  vi.stubGlobal('addEventListener', () => {});
  const bars: boolean[] = [];
  const bridge = { isDark: () => false, setBars: (isDark: boolean) => void bars.push(isDark) };
  const appearance = androidAppearance(bridge as unknown as SystemBridge);
  expect(bars).toEqual([false]);
  const [leaveSky, closePicture] = [appearance.darken(), appearance.darken()];
  closePicture();
  appearance.override('light');
  expect([bars.at(-1), appearance.current()]).toEqual([true, 'light']);
  leaveSky();
  expect(bars.at(-1)).toBe(false);
});
