// Window insets, measured on an element that nobody sees: scripts can't read them directly.
import { listeners } from './listeners.ts';
import type { Insets, SafeArea } from './SafeArea.ts';

const sides = ['top', 'bottom', 'left', 'right'] as const;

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
