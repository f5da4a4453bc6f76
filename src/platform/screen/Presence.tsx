// An element that comes and goes by an animation, such as a menu, a pane at the edge or a toast.
import { useRef, type CSSProperties, type HTMLAttributes } from 'react';
import { usePresence, type PresenceEvents } from './usePresence.ts';
import css from './Presence.module.css';

export type WayIn = 'fadeIn' | 'zoomIn' | 'slideInLeft' | 'slideInRight' | 'slideInUp';
export type WayOut = 'fadeOut' | 'zoomOut' | 'slideOutLeft' | 'slideOutRight' | 'slideOutDown';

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
