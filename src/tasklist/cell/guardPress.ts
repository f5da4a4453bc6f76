// Lets one press on a status mark through every 400 ms. It is one guard for all marks: a task that was ticked off may leave
// its place, and the second half of a double tap would reach the next one.
const GUARD_TIME = 400;

let lastPress = -Infinity;

export function guardPress(act: () => void): void {
  const now = performance.now();
  if (now - lastPress < GUARD_TIME) return;
  lastPress = now;
  act();
}
