// An element that comes and goes by an animation, such as a menu, a pane at the edge or a toast.
import {
  type CSSProperties,
  type HTMLAttributes,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import css from './Presence.module.css';

export type WayIn = 'fadeIn' | 'zoomIn' | 'slideInLeft' | 'slideInRight' | 'slideInUp' | 'slideInDown';
export type WayOut = 'fadeOut' | 'zoomOut' | 'slideOutLeft' | 'slideOutRight' | 'slideOutDown' | 'slideOutUp';

export interface Ways {
  in?: WayIn;
  out?: WayOut;
  /** Milliseconds; without them the look's own values. */
  inTiming?: number;
  outTiming?: number;
}

/** What an element needs to come and go by itself. `style` is laid over it. */
export function presenceProps(isShown: boolean, ways: Ways, className = '', style: CSSProperties = {}) {
  const timing = isShown ? ways.inTiming : ways.outTiming;
  return {
    className: `${css.present} ${className}`,
    'data-motion': isShown ? (ways.in ?? 'fadeIn') : (ways.out ?? 'fadeOut'),
    'data-leaving': isShown ? undefined : '',
    style: { ...(timing !== undefined && { '--duration': `${timing}ms` }), ...style },
  };
}

interface PresenceProps extends HTMLAttributes<HTMLDivElement>, PresenceEvents {
  isShown: boolean;
  ways?: Ways;
}

export function Presence({
  isShown,
  ways = {},
  onEntered,
  onLeft,
  className,
  style,
  ...rest
}: PresenceProps) {
  const element = useRef<HTMLDivElement>(null);
  const isMounted = usePresence(isShown, () => [element.current!], { onEntered, onLeft });
  if (!isMounted) return null;
  return <div {...rest} {...presenceProps(isShown, ways, className, style)} ref={element} />;
}

interface PresenceEvents {
  onEntered?: () => void;
  onLeft?: () => void;
}

/**
 * Keeps something mounted until its way out has ended. `animated` gives the elements whose animations make the way in and out.
 */
export function usePresence(
  isShown: boolean,
  animated: () => HTMLElement[],
  events: PresenceEvents,
): boolean {
  const [isMounted, setIsMounted] = useState(isShown);
  if (isShown && !isMounted) setIsMounted(true);
  const animatedElements = useEffectEvent(animated);
  const onEnd = useEffectEvent((hasEntered: boolean) => {
    if (!hasEntered) setIsMounted(false);
    const report = hasEntered ? events.onEntered : events.onLeft;
    report?.();
  });
  useLayoutEffect(() => {
    if (isMounted) beginAway(animatedElements());
  }, [isMounted]);
  useLayoutEffect(
    () => (isMounted ? afterAnimations(animatedElements(), () => onEnd(isShown)) : undefined),
    [isMounted, isShown],
  );
  return isMounted;
}

/**
 * Lets new elements begin their way in at the end of their way out, which is that of their styles for `data-leaving`. Not by
 * `@starting-style`: Chrome 117 to 121 crash when such a rule comes from their cache. Nor by keyframes: in Chrome nothing that they
 * move can turn round half-way.
 */
export function beginAway(elements: readonly HTMLElement[]): void {
  for (const element of elements) {
    element.style.transition = 'none';
    element.toggleAttribute('data-leaving', true);
  }
  for (const element of elements) {
    // Makes the browser work out this place: only from there can it lead elsewhere.
    element.getAnimations();
    element.toggleAttribute('data-leaving', false);
    element.style.transition = '';
  }
}

/** What is leaving at this moment has gone at once. */
export function endWaysOut(): void {
  for (const element of document.querySelectorAll('[data-leaving]')) {
    for (const animation of element.getAnimations()) animation.finish();
  }
}

/**
 * Waits for the CSS animations and transitions of elements: the way in and out of screens, dialogs and menus. `then` is called
 * when they have ended, soon where there are none. Gives back the function that forgets it.
 */
export function afterAnimations(elements: Iterable<Element>, then: () => void): () => void {
  return afterAll(
    [...elements].flatMap((element) => element.getAnimations()),
    then,
  );
}

/** The same for all that moves on the screen at this moment. What turns or pulses for ever doesn't count. */
export const afterMotion = (then: () => void): (() => void) =>
  afterAll(document.getAnimations().filter(comesToRest), then);

const comesToRest = ({ playState, effect }: Animation): boolean =>
  playState === 'running' && effect?.getComputedTiming().endTime !== Infinity;

function afterAll(animations: readonly Animation[], then: () => void): () => void {
  let isForgotten = false;
  // An animation that is taken away rejects; that too is an end.
  void Promise.allSettled(animations.map((animation) => animation.finished)).then(() => {
    if (!isForgotten) then();
  });
  return () => {
    isForgotten = true;
  };
}
