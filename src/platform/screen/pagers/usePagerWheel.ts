// Turns a row of pages by the wheel of a mouse and by a swipe on a trackpad, where nothing under the pointer scrolls.
import { type RefObject, useEffect, useEffectEvent } from 'react';
import { canScroll } from '#platform/screen/gestures/canScroll.ts';
import type { PagerMotion } from './PagerMotion.ts';

interface PagerWheel {
  isLocked: boolean;
  /** The row has come to rest after a turn. */
  onSettled?: () => void;
}

/** Pixels. A hand that only rests on a trackpad sends less; a notch of a mouse is more. */
const TRAVEL_TO_TURN = 30;

/** Milliseconds. A swipe runs out in many small steps, and still means one page: the next one begins after a pause. */
const PAUSE = 120;

export function usePagerWheel(
  view: RefObject<HTMLElement | null>,
  motion: PagerMotion,
  { isLocked, onSettled }: PagerWheel,
): void {
  const turn = useEffectEvent((way: number) => {
    void motion.turnTo(motion.target + way).then((end) => end === 'finished' && onSettled?.());
  });

  useEffect(() => {
    if (isLocked) return undefined;
    const element = view.current!;
    let travel = 0;
    let lastTime = 0;
    let hasTurned = false;
    const onWheel = (event: WheelEvent) => {
      const { deltaX, deltaY, timeStamp } = event;
      const isAside = Math.abs(deltaX) > Math.abs(deltaY);
      // With the control key it zooms; so does a pinch on a trackpad.
      if (event.defaultPrevented || event.ctrlKey || isOverScroller(event.target, isAside)) return;
      // Else a swipe to the side would also lead to the page before this one.
      event.preventDefault();
      if (timeStamp - lastTime > PAUSE) {
        travel = 0;
        hasTurned = false;
      }
      lastTime = timeStamp;
      travel += isAside ? deltaX : deltaY;
      if (hasTurned || Math.abs(travel) < TRAVEL_TO_TURN) return;
      hasTurned = true;
      turn(Math.sign(travel));
    };
    element.addEventListener('wheel', onWheel, { passive: false });
    return () => element.removeEventListener('wheel', onWheel);
  }, [view, isLocked]);
}

/** Also one that stands at its end: who scrolls there wants no other page. What lies around the pager counts too. */
const isOverScroller = (target: EventTarget | null, isAside: boolean): boolean =>
  [1, -1].some((way) => canScroll(target, document.documentElement, isAside ? way : 0, isAside ? 0 : way));
