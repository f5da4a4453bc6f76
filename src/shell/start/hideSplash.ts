// The picture of `index.html` that covers the screen until there is something to see.

/** Milliseconds. */
const FADE = 200;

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
