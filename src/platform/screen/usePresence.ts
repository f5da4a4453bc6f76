// Keeps something mounted until its way out has ended.
import { useEffectEvent, useLayoutEffect, useState } from 'react';
import { afterAnimations } from './afterAnimations.ts';

export interface PresenceEvents {
  onEntered?: () => void;
  onLeft?: () => void;
}

/** `animated` gives the elements whose animations make the way in and out. */
export function usePresence(isShown: boolean, animated: () => Element[], events: PresenceEvents): boolean {
  const [isMounted, setIsMounted] = useState(isShown);
  if (isShown && !isMounted) setIsMounted(true);
  const animatedElements = useEffectEvent(animated);
  const onEnd = useEffectEvent((hasEntered: boolean) => {
    if (!hasEntered) setIsMounted(false);
    const report = hasEntered ? events.onEntered : events.onLeft;
    report?.();
  });
  useLayoutEffect(
    () => (isMounted ? afterAnimations(animatedElements(), () => onEnd(isShown)) : undefined),
    [isMounted, isShown],
  );
  return isMounted;
}
