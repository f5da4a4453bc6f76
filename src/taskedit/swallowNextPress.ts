// A sheet that closes lets touches through at once. The second half of a double press must not reach what lies below.

/** Milliseconds; after that a press is meant. */
const DOUBLE_PRESS = 400;

export function swallowNextPress(): void {
  const end = performance.now() + DOUBLE_PRESS;
  const onClick = (event: Event) => {
    // When the finger pressed, not when a busy app comes to hear of it.
    if (event.timeStamp > end) removeEventListener('click', onClick, true);
    else event.stopPropagation();
  };
  addEventListener('click', onClick, true);
}
