// Waits for the CSS animations and transitions of elements: the way in and out of screens, dialogs and menus.

/** `then` is called when they have ended, soon where there are none. Gives back the function that forgets it. */
export function afterAnimations(elements: Iterable<Element>, then: () => void): () => void {
  let isForgotten = false;
  const animations = [...elements].flatMap((element) => element.getAnimations());
  // An animation that is taken away rejects; that too is an end.
  void Promise.allSettled(animations.map((animation) => animation.finished)).then(() => {
    if (!isForgotten) then();
  });
  return () => {
    isForgotten = true;
  };
}
