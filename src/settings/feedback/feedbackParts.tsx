// What a message and the replies to it have in common.
import { format } from 'date-fns/format';
import { useState } from 'react';
import { imgUrlResizeH } from '#core/api/imageAddresses.ts';
import { Picture } from '#ui/media/Picture.tsx';
import { ImagePreview } from '#ui/media/preview/ImagePreview.tsx';
import css from './feedbackParts.module.css';

/** Pixels of a thumbnail, three for each on the screen. */
const THUMB_HEIGHT = 240;

/**
 * At three pixels for each on the screen, 240 make a thumbnail 80 high.
 */
const thumbOf = (address: string) => imgUrlResizeH(address, THUMB_HEIGHT);

/** "2025-03-07 09:05:30" */
export const getYMDHMS = (time: Date | number | string): string => format(time, 'yyyy-MM-dd HH:mm:ss');

/**
 * Without addresses this gives `false`, which React draws as nothing. The address is the key, so
 * the same one must not come twice in a list.
 */
export const Pictures = ({ addresses }: { addresses: readonly string[] }) =>
  addresses.length > 0 && (
    <span className={css.pictures}>
      {addresses.map((address) => (
        <Picture key={address} src={thumbOf(address)} />
      ))}
    </span>
  );

/** A press shows them whole. */
export function PicturesToOpen({ addresses }: { addresses: readonly string[] }) {
  // Null means closed. Zero is the first picture, so whether it is open has to be tested against
  // null and not by truthiness.
  const [openedAt, setOpenedAt] = useState<number | null>(null);
  // Stands below `useState` because hooks must run at each draw, also when there is nothing to
  // show.
  if (addresses.length === 0) return null;
  // The preview gets the full addresses in the same order as the thumbnails, so one index serves
  // both. Pressing the second sets 1, its label says 图片2, and the preview opens at `images[1]`.
  return (
    <div className={css.pictures}>
      {addresses.map((address, index) => (
        <button
          key={address}
          type="button"
          aria-label={`图片${index + 1}`}
          onClick={() => setOpenedAt(index)}
        >
          <Picture src={thumbOf(address)} />
        </button>
      ))}
      <ImagePreview
        images={addresses.map((uri) => ({ uri }))}
        imageIndex={openedAt ?? 0}
        visible={openedAt !== null}
        onRequestClose={() => setOpenedAt(null)}
      />
    </div>
  );
}
