// The Android package shows the app in a window of its own and lends it the phone through a few objects. Each answers at once, in
// texts, and holds up the page until it does. This one is there from the first line on; `android/src/app/kestova/` has the other side.

export interface SystemBridge {
  /** An origin. */
  serverAddress(): string;
  /** JSON: top, right, bottom and left, in layout pixels. */
  insets(): string;
  isDark(): boolean;
  setBars(isDark: boolean): void;
  /** Whether a swipe from the left edge is the page's own, in the middle of its height. */
  reserveEdge(isReserved: boolean): void;
  exit(): void;
  /** False: the phone has no program for this address. */
  open(address: string): boolean;
  /** JSON: those that came since the last call. "link" tells of new ones. */
  takeLinks(): string;
  copy(text: string): void;
  openAppSettings(): void;
  openNotificationSettings(): void;
  openBatterySettings(): void;
  isBatteryOptimized(): boolean;
  /** JSON. */
  device(): string;
}

/** undefined in a browser. */
export const androidSystem = (globalThis as { kestovaSystem?: SystemBridge }).kestovaSystem;

/** Events of the phone have no content; whoever hears one asks for what changed. */
export function onPhoneEvent(name: string, listener: () => void): () => void {
  addEventListener(`kestova-${name}`, listener);
  return () => removeEventListener(`kestova-${name}`, listener);
}

/** Resolves at the event that `start` leads to. */
export function nextPhoneEvent(name: string, start: () => void): Promise<void> {
  return new Promise((resolve) => {
    addEventListener(`kestova-${name}`, () => resolve(), { once: true });
    start();
  });
}
