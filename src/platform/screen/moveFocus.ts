// Takes the keyboard and the screen reader along when something opens over the page.

/** `host` must be focusable. Gives back the function that returns the focus, unless it has gone elsewhere. */
export function moveFocus(host: HTMLElement): () => void {
  const before = document.activeElement;
  if (!host.contains(before)) host.focus({ preventScroll: true });
  return () => {
    const isFree = document.activeElement === document.body || host.contains(document.activeElement);
    if (isFree && before instanceof HTMLElement) before.focus({ preventScroll: true });
  };
}
