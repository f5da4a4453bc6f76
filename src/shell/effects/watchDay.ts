// Notices that another local day has begun, or that the device is in another time zone, while the app is open and when the
// user comes back to it.
import { formatDateToYMD } from '#core/dates/day.ts';
import { device } from '#platform/device/device.ts';
import { getZoneClocks } from '#tasks/observers/DayMemory.ts';

/** Milliseconds between two looks at the clock. */
const INTERVAL = 60_000;

/** The day as a text: an instant from before a journey would lie on another day after it. */
const readCalendar = () => `${formatDateToYMD(new Date())} ${getZoneClocks()}`;

/**
 * Calls back once for each change, however many days have passed: not before the user sees the app, unless `alsoHidden`. Gives
 * back the function that ends the watching.
 */
export function watchDay(onNewDay: () => void, { alsoHidden = false } = {}): () => void {
  let known = readCalendar();
  const look = () => {
    const calendar = readCalendar();
    const isHidden = device.appState.current() !== 'active';
    if ((isHidden && !alsoHidden) || calendar === known) return;
    known = calendar;
    onNewDay();
  };
  const timer = setInterval(look, INTERVAL);
  const endListening = device.appState.subscribe(look);
  return () => {
    clearInterval(timer);
    endListening();
  };
}
