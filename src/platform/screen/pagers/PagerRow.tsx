// The row of pages behind every pager: it follows its motion and hands it the finger. Page n stands at n times the width.
import { useLayoutEffect, useRef, type ReactNode } from 'react';
import type { PagerMotion } from './PagerMotion.ts';
import css from './PagerRow.module.css';
import { usePagerPan } from './usePagerPan.ts';
import { usePagerWheel } from './usePagerWheel.ts';

interface PagerRowProps {
  motion: PagerMotion;
  isLocked?: boolean;
  /** The wheel of a mouse and a trackpad turn the pages too. */
  turnsByWheel?: boolean;
  /** A finger has gone down, and may turn the pages. */
  onTouch?: () => void;
  /** The row has come to rest after the finger let go, or the wheel turned it. */
  onSettled?: () => void;
  children: ReactNode;
}

export function PagerRow({
  motion,
  isLocked,
  turnsByWheel = false,
  onTouch,
  onSettled,
  children,
}: PagerRowProps) {
  const view = useRef<HTMLDivElement>(null);
  const row = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const draw = (position: number) => {
      row.current!.style.transform = `translate3d(${-position * 100}%, 0, 0)`;
    };
    draw(motion.position.get());
    return motion.position.subscribe(draw);
  }, [motion]);

  usePagerPan(view, motion, { pageWidth: () => view.current!.clientWidth, isLocked, onTouch, onSettled });
  usePagerWheel(view, motion, { isLocked: !turnsByWheel, onSettled });

  return (
    <div ref={view} className={css.window}>
      <div ref={row} className={css.row}>
        {children}
      </div>
    </div>
  );
}

interface PagerPageProps {
  page: number;
  isActive: boolean;
  /** No finger can pull it into sight: the browser need not go through it for each frame of a turn. */
  isFar?: boolean;
  children: ReactNode;
}

/** One page at its place in the row. Pages out of sight cannot be reached by key or screen reader. */
export function PagerPage({ page, isActive, isFar = false, children }: PagerPageProps) {
  const contentVisibility = isFar ? 'hidden' : 'visible';
  return (
    <div className={css.page} style={{ left: `${page * 100}%`, contentVisibility }} inert={!isActive}>
      {children}
    </div>
  );
}
