// For work that can wait until the user sees the app.

/** Milliseconds. */
const HEAD_START = 200;

/** Gives back the function that calls it off. */
export function afterFirstScreen(work: () => void): () => void {
  const timer = setTimeout(work, HEAD_START);
  return () => clearTimeout(timer);
}
