// Hands a finger on a row of pages to the row's motion.
import { type RefObject, useRef } from 'react';
import { canScroll } from '#platform/screen/gestures/canScroll.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import type { PagerMotion } from './PagerMotion.ts';

interface PagerPan {
  /** Pixels from one page to the next. */
  pageWidth: () => number;
  isLocked?: boolean;
  /** A finger has gone down, and may turn the pages. */
  onTouch?: () => void;
  /** The row has come to rest after the finger let go. */
  onSettled?: () => void;
}

const TRAVEL_TO_DECIDE = 10;

export function usePagerPan(
  view: RefObject<HTMLElement | null>,
  motion: PagerMotion,
  { pageWidth, isLocked, onTouch, onSettled }: PagerPan,
): void {
  const touched = useRef<EventTarget | null>(null);
  const inPages = (pixels: number) => pixels / pageWidth();
  usePan(view, {
    accepts(down) {
      touched.current = down.target;
      if (!isLocked) onTouch?.();
      return !isLocked;
    },
    decide(dx, dy) {
      if (Math.abs(dx) <= TRAVEL_TO_DECIDE) return Math.abs(dy) > TRAVEL_TO_DECIDE ? 'giveUp' : 'wait';
      // At its end it leaves the finger to a pager around it.
      const isOurs = motion.canDrag(inPages(dx)) && !canScroll(touched.current, view.current!, dx, 0);
      return isOurs ? 'begin' : 'giveUp';
    },
    onStart: () => motion.grab(),
    onMove: ({ dx }) => motion.drag(inPages(dx)),
    onEnd({ vx }, released) {
      void motion.release(released ? inPages(vx) : 0).then((end) => end === 'finished' && onSettled?.());
    },
  });
}
