// The content of a sheet in which an opacity is chosen: a title, a slider, and the way to keep it.
import { useLayoutEffect, useRef, useState } from 'react';
import { type PanPoint, usePan } from '#platform/screen/gestures/usePan.ts';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import type { EditedTheme } from '#themes/edited/EditedTheme.ts';
import { WithTheme } from '#themes/edited/WithTheme.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import css from './CardOpacityModal.module.css';
import { wholePercent } from './wholePercent.ts';

interface CardOpacityModalProps {
  title?: string;
  submitTheme: EditedTheme;
  /** Called with whole per cents. */
  onPressSure: (percent: number) => void;
  /** 0 to 1. */
  initProgess?: number;
}

export function CardOpacityModal({
  title = '',
  submitTheme,
  onPressSure,
  initProgess = 0.8,
}: CardOpacityModalProps) {
  const [progress] = useState(() => new AnimatedValue(initProgess));
  return (
    <WithTheme theme={submitTheme}>
      <HeaderModal
        title={title}
        right="确定"
        onPressRight={() => onPressSure(wholePercent(progress.get()))}
      />
      <OpacitySlider label={title} progress={progress} />
    </WithTheme>
  );
}

/** Follows the finger past React. */
function OpacitySlider({ label, progress }: { label: string; progress: AnimatedValue }) {
  const track = useRef<HTMLDivElement>(null);
  const input = useRef<HTMLInputElement>(null);
  const text = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const draw = () => {
      const percent = wholePercent(progress.get());
      track.current!.style.setProperty('--progress', String(progress.get()));
      input.current!.value = String(percent);
      input.current!.ariaValueText = `${percent}%`;
      text.current!.textContent = `${percent} %`;
    };
    draw();
    return progress.subscribe(draw);
  }, [progress]);

  const follow = ({ x }: PanPoint) => {
    const { left, width } = track.current!.getBoundingClientRect();
    progress.set(Math.min(1, Math.max(0, (x - left) / width)));
  };
  // From the first touch on: a press chooses as well, and the sheet around it may not take the finger.
  usePan(track, { hold: 0, onStart: follow, onMove: follow });
  return (
    <div className={css.row}>
      <div ref={track} className={css.track}>
        <div className={css.fill} />
        <div className={css.handle} />
        <input
          ref={input}
          type="range"
          className={css.range}
          aria-label={label}
          onChange={(event) => progress.set(event.target.valueAsNumber / 100)}
        />
      </div>
      <span ref={text} className={css.percent} aria-hidden />
    </div>
  );
}
