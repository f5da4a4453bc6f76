// A one-finger gesture on an element, with the handlers of the latest render.
import { useEffect, useEffectEvent, type RefObject } from 'react';
import { attachPan, type Pan } from './attachPan.ts';

export function usePan(ref: RefObject<HTMLElement | null>, pan: Pan): void {
  const latestPan = useEffectEvent(() => pan);
  useEffect(() => {
    const element = ref.current;
    return element ? attachPan(element, () => latestPan()) : undefined;
  }, [ref]);
}
