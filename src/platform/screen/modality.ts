// While something modal is open, what lies under it takes no touch, no key and no screen reader, and stays as it is when the
// keyboard opens.
import { swallowSecondPress } from './gestures/swallowSecondPress.ts';
import { moveFocus } from './moveFocus.ts';
import { viewport, type Keyboard } from './viewport.ts';

/** Marks overlays that stay usable over everything, such as toasts. */
export const ALWAYS_USABLE = 'data-always-usable';

const openModals: HTMLElement[] = [];

function renewInertness(): void {
  swallowSecondPress();
  const top = openModals.at(-1);
  let isBelow = top !== undefined;
  for (const child of document.body.children) {
    if (child === top) isBelow = false;
    child.toggleAttribute('inert', isBelow && !child.hasAttribute(ALWAYS_USABLE));
  }
}

/** A page that the keyboard makes lower would jump behind the sheet, and lay out its list while the keyboard slides in. */
function keepHeights({ height }: Keyboard): void {
  const full = `${viewport.window.current().height}px`;
  for (const child of document.body.children) {
    if (child instanceof HTMLElement) child.style.height = height > 0 && child.inert ? full : '';
  }
}
if (typeof window !== 'undefined') viewport.keyboard.subscribe(keepHeights);

/** `host` is a child of the body. Gives back the function that ends its modality. */
export function openModal(host: HTMLElement): () => void {
  const returnFocus = moveFocus(host);
  openModals.push(host);
  renewInertness();
  return () => {
    openModals.splice(openModals.indexOf(host), 1);
    renewInertness();
    returnFocus();
  };
}
