// A press can close what it lies on, or open something over it, at once. When it was the first half of a double press, the
// second half would reach whatever lies under the finger by then, and nobody meant to touch that.

/** Milliseconds between the two halves, and pixels: what comes later or elsewhere is a press of its own. */
const LONGEST_PAUSE = 300;
const LONGEST_WAY = 40;

interface Press {
  time: number;
  x: number;
  y: number;
}

let latest: Press | null = null;
/** The press after which something else lies under the finger. */
let firstHalf: Press | null = null;
/** When the finger went down, not when a busy app comes to hear of it. */
let downTime = 0;

function isSecondHalf({ clientX, clientY }: MouseEvent): boolean {
  if (!firstHalf || downTime - firstHalf.time > LONGEST_PAUSE) return false;
  return Math.hypot(clientX - firstHalf.x, clientY - firstHalf.y) < LONGEST_WAY;
}

function onClick(event: MouseEvent): void {
  const isByKey = event.detail === 0;
  if (isByKey) return;
  const isSwallowed = isSecondHalf(event);
  latest = { time: event.timeStamp, x: event.clientX, y: event.clientY };
  firstHalf = isSwallowed ? latest : null;
  if (!isSwallowed) return;
  event.stopImmediatePropagation();
  event.preventDefault();
}

function listen(): void {
  addEventListener('pointerdown', ({ timeStamp }) => (downTime = timeStamp), { capture: true });
  // This is what would give a text field the focus, and open the keyboard.
  addEventListener('mousedown', (event) => isSecondHalf(event) && event.preventDefault(), { capture: true });
  addEventListener('click', onClick, { capture: true });
  // A key between two presses parts them.
  addEventListener('keydown', () => (latest = firstHalf = null), { capture: true });
}
if (typeof window !== 'undefined') listen();

/** To be called by everything that opens or closes over what the user sees. */
export function swallowSecondPress(): void {
  firstHalf = latest;
}
