// Lets a finger drag an element away in given directions; released too early it glides back.
import { useLayoutEffect, useRef, useState, type RefObject } from 'react';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { canScroll } from './canScroll.ts';
import { usePan } from './usePan.ts';

export type SwipeDirection = 'up' | 'down' | 'left' | 'right';

/** Pixels of travel, or pixels per second at the release, that send the element away. */
const FAR_ENOUGH = 100;
const FAST_ENOUGH = 600;
const TRAVEL_TO_DECIDE = 10;

function directionOf(dx: number, dy: number): SwipeDirection {
  if (Math.abs(dx) > Math.abs(dy)) return dx > 0 ? 'right' : 'left';
  return dy > 0 ? 'down' : 'up';
}

export function useSwipeAway(
  element: RefObject<HTMLElement | null>,
  isShown: boolean,
  directions: readonly SwipeDirection[],
  onAway?: () => void,
): void {
  const [offset] = useState(() => new AnimatedValue(0));
  const direction = useRef<SwipeDirection>('down');
  const touched = useRef<EventTarget | null>(null);

  useLayoutEffect(
    () =>
      offset.subscribe((travel) => {
        const isSideways = direction.current === 'left' || direction.current === 'right';
        const position = isSideways ? `${travel}px, 0` : `0, ${travel}px`;
        element.current!.style.transform = travel === 0 ? '' : `translate(${position})`;
      }),
    [element, offset],
  );
  // What is shown again while it still leaves must not stay where the finger left it.
  useLayoutEffect(() => {
    if (isShown) offset.set(0);
  }, [isShown, offset]);
  /** The part of a movement that leads in the direction of the swipe. */
  const along = (x: number, y: number) => {
    const signed = { up: -y, down: y, left: -x, right: x };
    return signed[direction.current];
  };

  usePan(element, {
    accepts(down) {
      touched.current = down.target;
      return directions.length > 0;
    },
    decide(dx, dy) {
      if (Math.hypot(dx, dy) < TRAVEL_TO_DECIDE) return 'wait';
      direction.current = directionOf(dx, dy);
      const isOurs =
        directions.includes(direction.current) && !canScroll(touched.current, element.current!, dx, dy);
      return isOurs ? 'begin' : 'giveUp';
    },
    onMove({ dx, dy }) {
      const sign = direction.current === 'up' || direction.current === 'left' ? -1 : 1;
      offset.set(sign * Math.max(0, along(dx, dy)));
    },
    onEnd({ dx, dy, vx, vy }, released) {
      const isAway = released && (along(dx, dy) > FAR_ENOUGH || along(vx, vy) > FAST_ENOUGH);
      if (isAway) onAway?.();
      else void offset.spring(0, { precision: 0.5 });
    },
  });
}
