// A timer for an instant on the wall clock, however far away.

/** Milliseconds. Timers stand still while the machine sleeps and don't see the clock change: look at it at least this often. */
const LONGEST_WAIT = 60_000;

/** Gives the function that sets the alarm to an instant (epoch milliseconds) or, with null, switches it off. */
export function alarm(ring: () => void): (timestamp: number | null) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return function set(timestamp) {
    clearTimeout(timer);
    if (timestamp === null) return;
    const wait = timestamp - Date.now();
    timer = setTimeout(
      () => (timestamp > Date.now() ? set(timestamp) : ring()),
      Math.min(Math.max(wait, 0), LONGEST_WAIT),
    );
  };
}
