// Lets one press on a status mark through every 400 ms. It is one guard for all marks: a task that was ticked off may leave
// its place, and the second half of a double tap would reach the next one.
const GUARD_TIME = 400;

let lastPress = -Infinity;

/** What counts is when the finger pressed, not when a busy app comes to hear of it. */
export function guardPress({ timeStamp }: { timeStamp: number }, act: () => void): void {
  if (timeStamp - lastPress < GUARD_TIME) return;
  lastPress = timeStamp;
  act();
}
