// Lets one press through every 400 ms: a nervous second tap must not take back the first.
const GUARD_TIME = 400;

export function guardPresses(): (act: () => void) => void {
  let lastPress = -Infinity;
  return (act) => {
    const now = performance.now();
    if (now - lastPress < GUARD_TIME) return;
    lastPress = now;
    act();
  };
}
