// Notices that another local day has begun, while the app is open and when the user comes back to it.
import { isSameDay } from 'date-fns/isSameDay';
import { device } from '#platform/device/device.ts';

/** Milliseconds between two looks at the clock. */
const INTERVAL = 60_000;

/**
 * Calls back once for each change, however many days have passed: not before the user sees the app, unless `alsoHidden`. Gives
 * back the function that ends the watching.
 */
export function watchDay(onNewDay: () => void, { alsoHidden = false } = {}): () => void {
  let known = new Date();
  const look = () => {
    const now = new Date();
    const isHidden = device.appState.current() !== 'active';
    if ((isHidden && !alsoHidden) || isSameDay(now, known)) return;
    known = now;
    onNewDay();
  };
  const timer = setInterval(look, INTERVAL);
  const endListening = device.appState.subscribe(look);
  return () => {
    clearInterval(timer);
    endListening();
  };
}
