// Which rows of a long list are drawn: those in sight, and a reserve above and below them.
import { startTransition, useLayoutEffect, useState, type RefObject } from 'react';
import { viewport } from '#platform/screen/window/viewport.ts';
import { indexAtContentY, type DragPosition } from './DragPosition.ts';

/** Heights of the view. */
const RESERVE = 1.5;
/** What is left of the reserve when a list that still moves gets new rows. */
const LEAST_RESERVE = 0.5;
/** Layout pixels: a list at rest that has moved less keeps its rows. */
const STEP = 200;

interface RowWindowOptions {
  /** Of the view, until it has been measured. */
  likelyHeight?: number;
  /** No reserve before a finger comes: for lists that must appear quickly and are seldom scrolled. */
  waitsForTouch?: boolean;
}

/** `first` and `end` are indexes of `positions`. */
export function useRowWindow(
  scroller: RefObject<HTMLElement | null>,
  positions: readonly DragPosition[],
  { likelyHeight = viewport.window.current().height, waitsForTouch = false }: RowWindowOptions = {},
): { first: number; end: number } {
  const [view, setView] = useState({ top: 0, height: likelyHeight });
  const [hasReserve, setHasReserve] = useState(!waitsForTouch);

  useLayoutEffect(() => {
    const element = scroller.current!;
    const look = (travel: number) => {
      const { scrollTop: top, clientHeight: height } = element;
      setView((known) =>
        known.height === height && Math.abs(known.top - top) < travel ? known : { top, height },
      );
    };
    const prepare = () => startTransition(() => setHasReserve(true));
    const onScroll = () => {
      prepare();
      look((RESERVE - LEAST_RESERVE) * element.clientHeight);
    };
    // Most swipes end within the reserve. Drawing rows then costs no frame of the movement.
    const onRest = () => startTransition(() => look(STEP));
    const observer = new ResizeObserver(() => look(STEP));
    observer.observe(element);
    element.addEventListener('pointerdown', prepare, { passive: true });
    element.addEventListener('scroll', onScroll, { passive: true });
    element.addEventListener('scrollend', onRest);
    return () => {
      observer.disconnect();
      element.removeEventListener('pointerdown', prepare);
      element.removeEventListener('scroll', onScroll);
      element.removeEventListener('scrollend', onRest);
    };
  }, [scroller]);

  const reserve = hasReserve ? RESERVE * view.height : 0;
  const first = indexAtContentY(positions, view.top - reserve);
  return { first, end: indexAtContentY(positions, view.top + view.height + reserve) + 1 };
}
