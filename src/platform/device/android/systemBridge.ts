// The Android package shows the app in a window of its own and lends it the phone through a few objects. Each answers at once, in
// texts, and holds up the page until it does. This one is there from the first line on; `android/src/app/kestova/` has the other side.

interface SystemBridge {
  /** An origin. */
  serverAddress(): string;
  /** JSON: top, right, bottom and left, in layout pixels. */
  insets(): string;
  isDark(): boolean;
  setBars(isDark: boolean): void;
  /** False: the phone has no program for this address. */
  open(address: string): boolean;
  exit(): void;
  /** JSON: `AndroidFacts`. */
  device(): string;
}

/** undefined in a browser. */
export const androidSystem = (globalThis as { kestovaSystem?: SystemBridge }).kestovaSystem;

/** Events of the phone have no content; whoever hears one asks for what changed. */
export function onPhoneEvent(name: string, listener: () => void): () => void {
  addEventListener(`kestova-${name}`, listener);
  return () => removeEventListener(`kestova-${name}`, listener);
}
