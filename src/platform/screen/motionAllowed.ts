// Whether movement should be shown at all: not to a user who asked for less of it, nor on a page that nobody sees.

export function motionAllowed(): boolean {
  return document.visibilityState === 'visible' && !matchMedia('(prefers-reduced-motion: reduce)').matches;
}
