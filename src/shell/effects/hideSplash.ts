// The moment when the user first sees the app: the picture that covers it until then, and the work that waits for it.

/** Milliseconds. */
const FADE = 200;

/** The picture stands in `index.html`. */
export function hideSplash({ fade = false } = {}): void {
  const splash = document.getElementById('splash');
  if (!splash) return;
  splash.removeAttribute('id');
  if (!fade) {
    splash.remove();
    return;
  }
  splash.style.pointerEvents = 'none';
  splash.animate({ opacity: 0 }, { duration: FADE, fill: 'forwards' }).addEventListener('finish', () => {
    splash.remove();
  });
}

/** Milliseconds. */
const HEAD_START = 200;

/** For work that can wait. Gives back the function that calls it off. */
export function afterFirstScreen(work: () => void): () => void {
  const timer = setTimeout(work, HEAD_START);
  return () => clearTimeout(timer);
}
