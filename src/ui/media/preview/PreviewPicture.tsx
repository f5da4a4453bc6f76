// One picture of the viewer, whole at first. Two fingers or a double tap zoom it, and then one finger carries it.
import { type MouseEvent, type PointerEvent, useEffect, useMemo, useRef, useState } from 'react';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { useZoom } from '#platform/screen/gestures/useZoom.ts';
import { type Size, useWindowSize } from '#platform/screen/window/viewport.ts';
import { READABLE_MAX_WIDTH } from '#ui/controls/layoutWidths.ts';
import { Picture } from '#ui/media/Picture.tsx';
import { Spinner } from '#ui/media/Spinner.tsx';
import { MAX_SCALE, resizeImage } from '#ui/media/zoom/geometry.ts';
import { PictureMotion } from '#ui/media/zoom/PictureMotion.ts';
import { usePictureMotion } from '#ui/media/zoom/usePictureMotion.ts';
import css from './PreviewPicture.module.css';

interface PreviewPictureProps {
  uri: string;
  /** It is the one in view. */
  isActive: boolean;
  onTap: () => void;
  /** Two fingers made it much smaller than the window. */
  onPinchAway: () => void;
}

/** Milliseconds between two taps that belong together. */
const DOUBLE_TAP = 150;
const DOUBLE_TAP_SCALE = 2.5;
/** The zoom at whose release the viewer closes. */
const AWAY = 0.8;

export function PreviewPicture({ uri, isActive, onTap, onPinchAway }: PreviewPictureProps) {
  const window = useWindowSize();
  const page = useRef<HTMLDivElement>(null);
  const [natural, setNatural] = useState<Size | null>(null);
  const [isBroken, setIsBroken] = useState(false);
  const shown = useMemo(() => (natural ? resizeImage(natural, window) : window), [natural, window]);
  const motion = useMemo(() => new PictureMotion(shown, window), [shown, window]);
  const image = usePictureMotion<HTMLImageElement>(motion);

  useEffect(() => {
    if (!isActive) motion.zoomTo(1, CENTRE);
  }, [isActive, motion]);

  const fromCentre = ({ x, y }: { x: number; y: number }) => ({
    x: x - window.width / 2,
    y: y - window.height / 2,
  });
  const taps = useTaps(onTap, ({ clientX, clientY }) =>
    motion.zoomTo(
      motion.wantedScale > 1 ? 1 : closeUpOf(shown, motion),
      fromCentre({ x: clientX, y: clientY }),
    ),
  );
  useZoom(page, {
    // A picture that shows whole leaves the finger to the row of pages.
    acceptsOneFinger: () => motion.wantedScale > 1,
    onStart: taps.cancel,
    onMove: (change) => motion.move({ ...change, about: fromCentre(change) }),
    onEnd() {
      if (motion.wantedScale < AWAY) onPinchAway();
      motion.release();
    },
  });

  return (
    <div ref={page} className={css.page} onPointerDown={taps.onPointerDown} onClick={taps.onClick}>
      {isBroken && <p className={css.note}>图片加载失败</p>}
      {!isBroken && !natural && <Spinner />}
      <Picture
        ref={image}
        className={css.picture}
        src={loadAddress(uri)}
        onLoad={({ currentTarget: { naturalWidth: width, naturalHeight: height } }) => {
          setIsBroken(false);
          // A larger copy that follows has the same shape, and leaves the zoom as it is.
          setNatural((known) => known ?? { width, height });
        }}
        onMissing={() => setIsBroken(true)}
      />
    </div>
  );
}

const CENTRE = { x: 0, y: 0 };

/** The zoom after a double tap. A long picture, such as a screenshot of a whole chat, becomes as wide as texts are read. */
function closeUpOf({ width, height }: Size, { mostScale }: PictureMotion): number {
  if (mostScale === MAX_SCALE) return DOUBLE_TAP_SCALE;
  return Math.min(mostScale, READABLE_MAX_WIDTH / Math.min(width, height));
}

/** A single tap counts when no second one has followed. */
function useTaps(onSingle: () => void, onDouble: (event: MouseEvent) => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const lastTap = useRef(-Infinity);
  const kind = useRef<'single' | 'double' | 'none'>('none');
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    onPointerDown: ({ timeStamp }: PointerEvent) => {
      const isSecond = timeStamp - lastTap.current < DOUBLE_TAP;
      if (isSecond) clearTimeout(timer.current);
      kind.current = isSecond ? 'double' : 'single';
    },
    /** The finger carries the picture: a mouse sends a click even then. */
    cancel: () => {
      kind.current = 'none';
    },
    onClick: (event: MouseEvent) => {
      if (kind.current === 'double') onDouble(event);
      if (kind.current !== 'single') return;
      lastTap.current = event.timeStamp;
      timer.current = setTimeout(onSingle, DOUBLE_TAP);
    },
  };
}
