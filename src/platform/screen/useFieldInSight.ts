// Scrolls the focused text field above the keyboard when that opens. The scroller's `scroll-padding-bottom` says how much
// room stays between them.
import { useEffect, type RefObject } from 'react';
import { viewport } from './viewport.ts';

export function useFieldInSight(scrollerRef: RefObject<HTMLElement | null>): void {
  useEffect(
    () =>
      viewport.keyboard.subscribe(({ height }) => {
        const focused = document.activeElement;
        if (height > 0 && scrollerRef.current?.contains(focused))
          focused!.scrollIntoView({ block: 'nearest' });
      }),
    [scrollerRef],
  );
}
