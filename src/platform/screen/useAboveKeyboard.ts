// Keeps the lower edge of a positioned element on the keyboard's upper edge.
import { useLayoutEffect, type RefObject } from 'react';
import { viewport } from './viewport.ts';

export function useAboveKeyboard(ref: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const place = () => {
      if (ref.current) ref.current.style.bottom = `${viewport.keyboard.current().overlap}px`;
    };
    place();
    return viewport.keyboard.subscribe(place);
  }, [ref]);
}
