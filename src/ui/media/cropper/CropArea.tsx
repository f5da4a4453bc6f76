// The picture under the crop frame, and the fingers on it. Nothing here renders while they move.
import { useRef } from 'react';
import { useZoom } from '#platform/screen/gestures/useZoom.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import { coverFrame } from '#ui/media/zoom/geometry.ts';
import type { PictureMotion } from '#ui/media/zoom/PictureMotion.ts';
import { usePictureMotion } from '#ui/media/zoom/usePictureMotion.ts';
import css from './CropArea.module.css';

/** Its size is the original's. */
export interface CropPicture extends Size {
  /** Of a copy that the screen can move easily. */
  address: string;
}

interface CropAreaProps {
  picture: CropPicture;
  motion: PictureMotion;
  frame: Size;
  isCircle: boolean;
  /** The fingers do nothing. */
  isLocked: boolean;
}

export function CropArea({ picture, motion, frame, isCircle, isLocked }: CropAreaProps) {
  const area = useRef<HTMLDivElement>(null);
  const image = usePictureMotion<HTMLImageElement>(motion);

  useZoom(area, {
    acceptsWheel: true,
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
      <img
        ref={image}
        className={css.picture}
        src={picture.address}
        alt=""
        draggable={false}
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
