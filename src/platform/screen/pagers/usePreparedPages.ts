// Which pages of a pager are drawn: the one on which it rests, and those that a finger can pull in.
import { startTransition, useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { PagerMotion } from './PagerMotion.ts';

/** In pages: how far a fast turn may swing past its end. What shows then is not worth drawing. */
const SWING = 0.15;

/** Milliseconds in which a new pager shows its page, before it draws the neighbours. */
const HEAD_START = 200;

interface PreparedPages {
  /** Ascending. */
  pages: readonly number[];
  /** To be called when a finger goes down. */
  onTouch: () => void;
}

/**
 * New pages are drawn when a turn is over: in the middle of the movement they would cost a long frame. A finger that comes
 * before that may turn on at once, so it gets them before it moves.
 */
export function usePreparedPages(motion: PagerMotion): PreparedPages {
  const [pages, setPages] = useState<readonly number[]>([motion.target]);
  const drawn = useRef(pages);
  /** Some of those may still be on their way. */
  const present = useRef(pages);
  useLayoutEffect(() => {
    present.current = pages;
  }, [pages]);

  const draw = useCallback((wanted: readonly number[]) => {
    if (wanted.join() === drawn.current.join()) return;
    drawn.current = wanted;
    setPages(wanted);
  }, []);
  const prepare = useCallback(() => draw([-1, 0, 1].map((way) => motion.target + way)), [motion, draw]);

  useLayoutEffect(() => {
    const drawShown = (position: number) => {
      const [first, last] = [Math.floor(position + SWING), Math.ceil(position - SWING)];
      const wanted = [...new Set([first, last])];
      // A jump, or a turn by quick presses
      if (!wanted.every((page) => present.current.includes(page))) draw(wanted);
    };
    const follow = (position: number) => {
      drawShown(position);
      if (position === motion.target) startTransition(prepare);
    };
    drawShown(motion.position.get());
    const timer = setTimeout(() => follow(motion.position.get()), HEAD_START);
    const unsubscribe = motion.position.subscribe(follow);
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, [motion, draw, prepare]);
  return { pages, onTouch: prepare };
}
