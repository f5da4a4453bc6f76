// The picture under the crop frame, and the fingers on it. Nothing here renders while they move.
import { useLayoutEffect, useRef } from 'react';
import { useZoom } from '#platform/screen/gestures/useZoom.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import css from './CropArea.module.css';
import { coverFrame } from './cropGeometry.ts';
import type { CropMotion } from './CropMotion.ts';

interface CropAreaProps {
  picture: ImageBitmap;
  motion: CropMotion;
  frame: Size;
  isCircle: boolean;
  /** The fingers do nothing. */
  isLocked: boolean;
}

export function CropArea({ picture, motion, frame, isCircle, isLocked }: CropAreaProps) {
  const area = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);

  useLayoutEffect(() => {
    canvas.current!.getContext('2d')!.drawImage(picture, 0, 0);
  }, [picture]);
  useLayoutEffect(() => {
    const { x, y, scale } = motion;
    const draw = () => {
      canvas.current!.style.transform = `translate3d(${x.get()}px, ${y.get()}px, 0) scale(${scale.get()})`;
    };
    draw();
    const subscriptions = [x, y, scale].map((value) => value.subscribe(draw));
    return () => {
      for (const end of subscriptions) end();
    };
  }, [motion]);
  useZoom(area, {
    onStart: () => area.current!.setAttribute('data-touched', ''),
    onMove(change) {
      if (!isLocked) motion.move(change);
    },
    onEnd() {
      area.current!.removeAttribute('data-touched');
      motion.release();
    },
  });

  return (
    <div ref={area} className={css.area}>
      <canvas
        ref={canvas}
        className={css.picture}
        width={picture.width}
        height={picture.height}
        style={coverFrame(picture, frame)}
      />
      <div
        className={css.frame}
        data-testid="crop-frame"
        data-shape={isCircle ? 'circle' : 'rect'}
        style={frame}
      >
        <div className={css.grid} />
      </div>
    </div>
  );
}
