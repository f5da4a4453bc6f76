// The row of pages behind every pager: it follows its motion and hands it the finger. Page n stands at n times the width.
import { useLayoutEffect, useRef, type ReactNode } from 'react';
import { canScroll } from '#platform/screen/gestures/canScroll.ts';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import type { PagerMotion } from './PagerMotion.ts';
import css from './PagerRow.module.css';

interface PagerRowProps {
  motion: PagerMotion;
  isLocked?: boolean;
  /** A finger has gone down, and may turn the pages. */
  onTouch?: () => void;
  /** The row has come to rest after the finger let go. */
  onSettled?: () => void;
  children: ReactNode;
}

const TRAVEL_TO_DECIDE = 10;

export function PagerRow({ motion, isLocked, onTouch, onSettled, children }: PagerRowProps) {
  const view = useRef<HTMLDivElement>(null);
  const row = useRef<HTMLDivElement>(null);
  const touched = useRef<EventTarget | null>(null);

  useLayoutEffect(() => {
    const draw = (position: number) => {
      row.current!.style.transform = `translate3d(${-position * 100}%, 0, 0)`;
    };
    draw(motion.position.get());
    return motion.position.subscribe(draw);
  }, [motion]);

  const inPages = (pixels: number) => pixels / view.current!.clientWidth;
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

  return (
    <div ref={view} className={css.window}>
      <div ref={row} className={css.row}>
        {children}
      </div>
    </div>
  );
}

/** One page at its place in the row. Pages out of sight cannot be reached by key or screen reader. */
export function PagerPage({
  page,
  isActive,
  children,
}: {
  page: number;
  isActive: boolean;
  children: ReactNode;
}) {
  return (
    <div className={css.page} style={{ left: `${page * 100}%` }} inert={!isActive}>
      {children}
    </div>
  );
}
