// An entry in the diary list: its day, the beginning of its text, and its pictures.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import { Picture } from '#ui/media/Picture.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import css from './DiaryListCell.module.css';
import type { EntryRow } from './diarySections.ts';

const ACTIONS = [{ title: '删除', color: '#dd2c00' }];

interface DiaryListCellProps {
  entry: EntryRow;
  /** Only beside the page that the cards open. */
  selected?: boolean;
  onPress: () => void;
  onDelete: () => void;
}

/**
 * The number of pictures decides the layout. A single one stands beside up to three lines of text,
 * with a fixed sentence when there is no text. Several stand in a grid below up to two lines, and
 * without pictures the text may take six.
 */
export const DiaryListCell = observer(function DiaryListCell({
  entry: { diary, day },
  selected,
  onPress,
  onDelete,
}: DiaryListCellProps) {
  const images = uploadStore.picturesOf({ type: UploadType.diary, oid: diary._id }, diary.images);
  // A run of line breaks becomes one space, so blank lines don't use up the few lines there are.
  // Text made of nothing but breaks ends up empty and counts as no text.
  const text = diary.content.replace(/[\r\n]+/g, ' ').trim();
  return (
    <div className={css.cell} data-selected={selected} data-new={useIsFirstTime(diary._id) || undefined}>
      <SwipeActionRow data={ACTIONS} onSwipe={onDelete}>
        <button type="button" className={`flush ${css.card}`} aria-current={selected} onClick={onPress}>
          <span className={css.day}>
            <b>
              {Number(day.slice(8))}
              <small>日</small>
            </b>
            {formatWeekDay(dateFromDateOnly(day).getDay())}
          </span>
          {images.length === 1 ? (
            <span className={css.beside}>
              <Thumb url={images[0]!} width={SINGLE} />
              <span className={css.text} style={{ WebkitLineClamp: 3 }}>
                {text || '记录了一张图片'}
              </span>
            </span>
          ) : (
            <>
              {text && (
                <span className={css.text} style={{ WebkitLineClamp: images.length > 0 ? 2 : 6 }}>
                  {text}
                </span>
              )}
              {images.length > 0 && <PictureGrid images={images} />}
            </>
          )}
        </button>
      </SwipeActionRow>
    </div>
  );
});

/** Layout pixels. */
const SINGLE = 80;
const IN_GRID = 120;

const MOST_IN_GRID = 9;

/**
 * With 12 pictures `hidden` is 3: nine tiles are drawn and the ninth carries "+3". With nine or
 * fewer it is zero or negative, and no tile gets a number.
 */
function PictureGrid({ images }: { images: readonly string[] }) {
  const hidden = images.length - MOST_IN_GRID;
  return (
    <span className={css.grid}>
      {images.slice(0, MOST_IN_GRID).map((url, index) => (
        <span key={url} className={css.tile}>
          <Thumb url={url} width={IN_GRID} />
          {hidden > 0 && index === MOST_IN_GRID - 1 && <span className={css.more}>+{hidden}</span>}
        </span>
      ))}
    </span>
  );
}

const Thumb = ({ url, width }: { url: string; width: number }) => (
  <Picture src={imgUrlThumb(url, width)} loading="lazy" decoding="async" />
);

/**
 * Outside the component, because a card loses its state when the list unmounts it. It lasts until
 * the app's next start.
 */
const shownEntries = new Set<string>();

/** A card rises into its place once, not each time that it is scrolled back into view. */
function useIsFirstTime(id: string): boolean {
  // Asked before the id is added below, and only on the first render. The answer therefore stays
  // true while this card is mounted, however often it redraws; a card mounted later for the same
  // entry gets false.
  const [isFirstTime] = useState(() => !shownEntries.has(id));
  shownEntries.add(id);
  return isFirstTime;
}
