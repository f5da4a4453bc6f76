// The window's size, and how much of it the on-screen keyboard takes. Browsers answer a keyboard in two ways: they make
// the page lower, or they lay the keyboard over it. Here both look the same: the window keeps its size.
import { useWatched, type Watched } from './useWatched.ts';

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Keyboard {
  /** 0 while it is closed. */
  readonly height: number;
  /** The part that lies over the page; the page itself has already made room for the rest. */
  readonly overlap: number;
}

/** Lower than any keyboard, higher than any browser bar that comes and goes. */
const LOWEST_KEYBOARD = 120;
/** Milliseconds after which a keyboard that nobody needs is surely gone. */
const LONGEST_CLOSING = 1000;
const CLOSED: Keyboard = { height: 0, overlap: 0 };

let windowSize: Size = { width: 0, height: 0 };
let keyboard = CLOSED;
/** The last one without a keyboard, by the width of the screen: a phone has two. */
const sizesOnScreen = new Map<number, Size>();
const windowListeners = new Set<(size: Size) => void>();
const keyboardListeners = new Set<(keyboard: Keyboard) => void>();

function isTyping(): boolean {
  const focused = document.activeElement;
  return focused instanceof HTMLElement && (focused.isContentEditable || focused.matches('input, textarea'));
}

function measureKeyboard(): Keyboard {
  const visible = window.visualViewport;
  const mayHaveKeyboard = matchMedia('(any-pointer: coarse)').matches && isTyping();
  if (!visible || visible.scale > 1 || innerWidth !== windowSize.width || !mayHaveKeyboard) return CLOSED;
  const height = windowSize.height - visible.height;
  if (height < LOWEST_KEYBOARD) return CLOSED;
  return { height, overlap: Math.max(0, innerHeight - visible.height - visible.offsetTop) };
}

function measure(): void {
  const previousKeyboard = keyboard;
  const previousSize = windowSize;
  const before = sizesOnScreen.get(screen.width);
  // Turned back, perhaps with the keyboard open.
  if (innerWidth !== windowSize.width && innerWidth === before?.width) windowSize = before;
  keyboard = measureKeyboard();
  if (keyboard.height === 0 && (innerWidth !== windowSize.width || innerHeight !== windowSize.height)) {
    windowSize = { width: innerWidth, height: innerHeight };
  }
  if (keyboard.height === 0) sizesOnScreen.set(screen.width, windowSize);
  if (windowSize !== previousSize) for (const listener of windowListeners) listener(windowSize);
  if (keyboard.height !== previousKeyboard.height || keyboard.overlap !== previousKeyboard.overlap) {
    for (const listener of keyboardListeners) listener(keyboard);
  } else keyboard = previousKeyboard;
}

if (typeof window !== 'undefined') {
  measure();
  addEventListener('resize', measure);
  window.visualViewport?.addEventListener('resize', measure);
  window.visualViewport?.addEventListener('scroll', measure);
  // What looked like a keyboard may be a window that shares the screen since, or was made lower by its edge.
  addEventListener('focusout', () => setTimeout(measure, LONGEST_CLOSING));
}

function watched<T>(current: () => T, listeners: Set<(value: T) => void>): Watched<T> {
  return {
    current,
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

export const viewport = {
  window: watched(() => windowSize, windowListeners),
  keyboard: watched(() => keyboard, keyboardListeners),
  /** A text field has the focus. */
  isTyping,
  /** Takes the focus from the text field, which closes the keyboard. */
  dismissKeyboard(): void {
    if (isTyping()) (document.activeElement as HTMLElement).blur();
  },
};

/** The window's size in layout pixels; an open keyboard does not change it. */
export function useWindowSize(): Size {
  return useWatched(viewport.window);
}
