// While something modal is open, what lies under it takes no touch, no key and no screen reader, and stays as it is when the
// keyboard opens.
import { listeners } from '#platform/listeners.ts';
import { type Keyboard, viewport } from '#platform/screen/window/viewport.ts';

/** Marks overlays that stay usable over everything, such as toasts. */
export const ALWAYS_USABLE = 'data-always-usable';

const openModals: HTMLElement[] = [];
const { subscribe, notify } = listeners<void>();

export const modality = {
  isActive: () => openModals.length > 0,
  /** What is in front, if it is modal. */
  top: () => openModals.at(-1),
  isOpen: (host: HTMLElement) => openModals.includes(host),
  subscribe,
};

function renewInertness(): void {
  const top = openModals.at(-1);
  let isBelow = top !== undefined;
  for (const child of document.body.children) {
    if (child === top) isBelow = false;
    child.toggleAttribute('inert', isBelow && !child.hasAttribute(ALWAYS_USABLE));
  }
  notify();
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
  // A sheet that is shown again may have been closed under another one, and could not take the focus.
  host.inert = false;
  const returnFocus = moveFocus(host);
  openModals.push(host);
  renewInertness();
  return () => {
    openModals.splice(openModals.indexOf(host), 1);
    renewInertness();
    returnFocus();
  };
}

interface Opener {
  element: HTMLElement;
  /** It was reached by key, and shows it. */
  focusVisible: boolean;
}

/** By what was opened: what had the focus before, and where that is gone, as in a menu, what had opened the menu. */
const openersOf = new WeakMap<Element, readonly Opener[]>();

function findOpeners(before: Element | null): readonly Opener[] {
  if (!(before instanceof HTMLElement)) return [];
  let host: Element | null = before;
  while (host && !openersOf.has(host)) host = host.parentElement;
  const earlier = host ? openersOf.get(host)! : [];
  // Else what was pressed by finger would come back with the ring for the keyboard, because the user has typed meanwhile.
  const focusVisible = before.matches(':focus-visible');
  return [{ element: before, focusVisible }, ...earlier.filter(({ element }) => element.isConnected)];
}

/**
 * Takes the keyboard and the screen reader along when a page opens, or something over it: to the dialog inside `host`, whose
 * name is then read out, or to `host` itself. Gives back the function that returns the focus, unless it has gone elsewhere.
 * `before`: what had it, for a host with a field that has taken it already.
 */
export function moveFocus(host: HTMLElement, before = document.activeElement): () => void {
  const openers = findOpeners(before);
  openersOf.set(host, openers);
  const dialog = host.querySelector<HTMLElement>('[role="dialog"]') ?? host;
  if (!host.contains(document.activeElement)) dialog.focus({ preventScroll: true });
  const returnFocus = () => {
    const isFree = document.activeElement === document.body || host.contains(document.activeElement);
    if (isFree) openers.some(takesFocus);
  };
  // React puts the focus back to where it was before it changed the document; this comes after.
  return () => queueMicrotask(returnFocus);
}

function takesFocus({ element, focusVisible }: Opener): boolean {
  // The entry of a menu that still fades would lose the focus with it, to nobody.
  if (element.closest('[data-leaving]')) return false;
  element.focus({ preventScroll: true, focusVisible });
  // Chrome before 145 and Safari before 18.4 decide about the ring themselves.
  if (!focusVisible && element.matches(':focus-visible')) hideRing(element);
  return document.activeElement === element;
}

/** Until a key is pressed or the focus goes on. */
function hideRing(element: HTMLElement): void {
  const end = new AbortController();
  const show = () => {
    element.style.outline = '';
    end.abort();
  };
  element.style.outline = 'none';
  element.addEventListener('keydown', show, end);
  element.addEventListener('blur', show, end);
}
