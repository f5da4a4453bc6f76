// The pill that shows how far a full sync is. The shell mounts it once, after the dialogs.
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import type { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import { afterAnimations } from '#platform/screen/motion/Presence.tsx';
import { syncUpgradeDialogStore } from '#sync/syncUpgradeDialogStore.ts';
import css from './SyncUpgradeDialog.module.css';

export const SyncUpgradeDialog = observer(function SyncUpgradeDialog() {
  return (
    <Overlay isShown={syncUpgradeDialogStore.visible} isAlwaysUsable>
      <Pill />
    </Overlay>
  );
});

/** Milliseconds for which the tick is seen. */
const TIME_FOR_TICK = 800;

const Pill = observer(function Pill() {
  const insetTop = useSafeAreaStore(({ top }) => top);
  const { title, animatedProgress } = syncUpgradeDialogStore;
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    const stay = () => clearTimeout(hiding.current);
    // A ring that fills anew belongs to the next sync, which must keep its pill.
    const endListening = animatedProgress.subscribe(stay);
    return () => {
      endListening();
      stay();
    };
  }, [animatedProgress]);

  const hideSoon = () => {
    syncUpgradeDialogStore.onCompleteCallback?.();
    hiding.current = setTimeout(() => syncUpgradeDialogStore.hide(), TIME_FOR_TICK);
  };
  return (
    <div className={css.layer} style={{ top: insetTop + MARGIN_16 }}>
      <div className={css.pill} role="status">
        {title}
        <SharedValueCircle
          progress={animatedProgress}
          size={22}
          strokeWidth={3}
          onAnimationComplete={hideSoon}
        />
      </div>
    </div>
  );
});

interface SharedValueCircleProps {
  /** 0 to 1. */
  progress: AnimatedValue;
  /** Layout pixels. */
  size: number;
  strokeWidth: number;
  /** The tick has been drawn. */
  onAnimationComplete: () => void;
}

/** A ring that fills with an animated value. Full, it becomes a disc on which a tick is drawn. */
function SharedValueCircle({ progress, size, strokeWidth, onAnimationComplete }: SharedValueCircleProps) {
  const arc = useRef<SVGCircleElement>(null);
  const tick = useRef<SVGPathElement>(null);
  const [isFull, setIsFull] = useState(progress.get() === 1);
  const reportEnd = useEffectEvent(onAnimationComplete);

  useLayoutEffect(() => {
    const draw = () => {
      arc.current!.style.strokeDashoffset = String(1 - progress.get());
      setIsFull(progress.get() === 1);
    };
    draw();
    return progress.subscribe(draw);
  }, [progress]);
  useEffect(() => (isFull ? afterAnimations([tick.current!], () => reportEnd()) : undefined), [isFull]);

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
