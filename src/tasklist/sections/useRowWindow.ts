// Which rows of a long list are drawn: those in sight, and a reserve above and below them.
import { useLayoutEffect, useState, type RefObject } from 'react';
import { viewport } from '#platform/screen/window/viewport.ts';
import type { DragPosition } from '#tasklist/drag/DragPosition.ts';
import { indexAtContentY } from './sectionSlots.ts';

/** Layout pixels: rows come and go a few at a time, so that no frame has many to draw. */
const STEP = 200;

/** `first` and `end` are indexes of `positions`. */
export function useRowWindow(
  scroller: RefObject<HTMLElement | null>,
  positions: readonly DragPosition[],
): { first: number; end: number } {
  const [view, setView] = useState(() => ({ top: 0, height: viewport.window.current().height }));

  useLayoutEffect(() => {
    const element = scroller.current!;
    const look = () => {
      const top = Math.floor(element.scrollTop / STEP) * STEP;
      const height = element.clientHeight;
      setView((known) => (known.top === top && known.height === height ? known : { top, height }));
    };
    const observer = new ResizeObserver(look);
    observer.observe(element);
    element.addEventListener('scroll', look, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', look);
    };
  }, [scroller]);

  const first = indexAtContentY(positions, view.top - view.height);
  return { first, end: indexAtContentY(positions, view.top + 2 * view.height + STEP) + 1 };
}
