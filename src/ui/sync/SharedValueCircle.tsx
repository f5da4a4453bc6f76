// A ring that fills with an animated value. Full, it becomes a disc on which a tick is drawn.
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { afterAnimations } from '#platform/screen/motion/Presence.tsx';
import type { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import css from './SharedValueCircle.module.css';

interface SharedValueCircleProps {
  /** 0 to 1. */
  progress: AnimatedValue;
  /** Layout pixels. */
  size: number;
  strokeWidth: number;
  /** The tick has been drawn. */
  onAnimationComplete: () => void;
}

export function SharedValueCircle({
  progress,
  size,
  strokeWidth,
  onAnimationComplete,
}: SharedValueCircleProps) {
  const arc = useRef<SVGCircleElement>(null);
  const tick = useRef<SVGPathElement>(null);
  // A ring that is already full when mounted starts as a disc, and reports its end too.
  const [isFull, setIsFull] = useState(progress.get() === 1);
  // Lets the effect below call the latest callback without running again when the caller passes a
  // new one.
  const reportEnd = useEffectEvent(onAnimationComplete);

  useLayoutEffect(() => {
    const draw = () => {
      // The path's length is set to 1, so the offset is the part still to fill: progress 0.25
      // gives 0.75.
      arc.current!.style.strokeDashoffset = String(1 - progress.get());
      // Called at every step, but it changes the state only when progress reaches or leaves
      // exactly 1, so the filling itself needs no render.
      setIsFull(progress.get() === 1);
    };
    draw();
    return progress.subscribe(draw);
  }, [progress]);
  // Runs again each time the ring fills anew, so the end can be reported more than once.
  useEffect(() => (isFull ? afterAnimations([tick.current!], () => reportEnd()) : undefined), [isFull]);

  // Half the stroke lies outside the radius: size 22 and stroke 3 give 9.5, and 9.5 + 1.5 just
  // meets the edge at 11.
  const ring = { cx: size / 2, cy: size / 2, r: (size - strokeWidth) / 2, strokeWidth };
  const at = (x: number, y: number) => `${x * size} ${y * size}`;
  return (
    <svg className={css.circle} width={size} height={size} data-full={isFull || undefined} aria-hidden>
      <circle {...ring} className={css.track} />
      <circle {...ring} className={css.arc} ref={arc} pathLength={1} />
      <path
        ref={tick}
        className={css.tick}
        pathLength={1}
        d={`M${at(0.25, 0.5)}C${at(0.35, 0.7)} ${at(0.4, 0.7)} ${at(0.45, 0.65)}C${at(0.5, 0.6)} ${at(0.7, 0.4)} ${at(0.75, 0.35)}`}
      />
    </svg>
  );
}
