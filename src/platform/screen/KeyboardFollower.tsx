// A bar that rides on the on-screen keyboard, and waits out of sight below the edge while there is none.
import { useLayoutEffect, useRef, type ReactNode } from 'react';
import { viewport } from './viewport.ts';
import css from './KeyboardFollower.module.css';

/** Stands at the lower edge of the nearest positioned element, which must reach the window's lower edge. */
export function KeyboardFollower({ children }: { children: ReactNode }) {
  const bar = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const place = () => {
      const { height, overlap } = viewport.keyboard.current();
      bar.current!.inert = height === 0;
      bar.current!.style.transform = height > 0 ? `translateY(${-overlap}px)` : 'translateY(100%)';
    };
    place();
    return viewport.keyboard.subscribe(place);
  }, []);
  return (
    <div ref={bar} className={css.bar}>
      {children}
    </div>
  );
}
