// The pictures of a journal on its card: the cover alone, or before up to two others.
import { imgUrlResizeH } from '#core/api/imageAddresses.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import { Picture } from '#ui/media/Picture.tsx';
import css from './NoteCover.module.css';
import { COVER_GAP } from './layoutNoteCover.ts';

interface NoteCoverProps {
  images: readonly string[];
  cover: Size;
  /** Several pictures take all of it. */
  contentWidth: number;
}

/** Pixels of a picture for each that it takes on the screen. */
const DENSITY = 3;
const LEAST_HEIGHT = 40;
const MOST_PICTURES = 3;

export function NoteCover({ images, cover: { width, height }, contentWidth }: NoteCoverProps) {
  if (width <= 0 || height <= 0) return null;
  const shown = images.slice(0, MOST_PICTURES);
  return (
    <span
      className={css.cover}
      data-count={shown.length}
      style={{
        marginTop: COVER_GAP,
        width: shown.length === 1 ? width : Math.max(width, contentWidth),
        height,
      }}
    >
      {shown.map((url) => (
        <Picture key={url} src={imgUrlResizeH(url, DENSITY * Math.max(height, LEAST_HEIGHT))} />
      ))}
      {images.length > MOST_PICTURES && <span className={css.count}>{images.length}</span>}
    </span>
  );
}
