// Takes the keyboard and the screen reader along when something opens over the page.

/**
 * To the dialog inside `host`, whose name is then read out, or to `host` itself. Gives back the function that returns the
 * focus, unless it has gone elsewhere.
 */
export function moveFocus(host: HTMLElement): () => void {
  const before = document.activeElement;
  // Else what was pressed by finger would come back with the ring for the keyboard, because the user has typed meanwhile.
  const focusVisible = before?.matches(':focus-visible') ?? false;
  const dialog = host.querySelector<HTMLElement>('[role="dialog"]') ?? host;
  if (!host.contains(before)) dialog.focus({ preventScroll: true });
  const returnFocus = () => {
    const isFree = document.activeElement === document.body || host.contains(document.activeElement);
    if (isFree && before instanceof HTMLElement) before.focus({ preventScroll: true, focusVisible });
  };
  // React puts the focus back to where it was before it changed the document; this comes after.
  return () => queueMicrotask(returnFocus);
}
