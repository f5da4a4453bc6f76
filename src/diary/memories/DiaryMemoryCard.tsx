// A page of the diary as it comes back: why, of which day, with its first picture and its text.
import { formatWeekDay } from '#core/dates/dateText.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { dayOf } from '#diary/diaryEntries.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './DiaryMemoryCard.module.css';
import type { MemoryTip } from './memoryDraw.ts';

interface DiaryMemoryCardProps {
  diary: Diary;
  tip: MemoryTip | null;
  onPressViewImages: () => void;
}

const NO_TEXT = '这一天没有留下文字，但一定也发生了什么值得记得的事。';

/** Layout pixels, for the copy that the server sends. */
const PICTURE_WIDTH = 520;

export function DiaryMemoryCard({ diary, tip, onPressViewImages }: DiaryMemoryCardProps) {
  const { images } = diary;
  const day = dateFromDateOnly(dayOf(diary));
  return (
    <article className={css.card}>
      {tip && <span className={css.tip}>✦ {tip.label}</span>}
      <div className={`scroller ${css.page}`}>
        <div className={css.content}>
          <time className={css.day}>{`${describeMemoryDay(day)}  ${formatWeekDay(day.getDay())}`}</time>
          {images.length > 0 && (
            <PressableOpacity
              className={css.picture}
              activeOpacity={0.88}
              aria-label="查看图片"
              onPress={onPressViewImages}
            >
              <img src={imgUrlThumb(images[0], PICTURE_WIDTH)} alt="" decoding="async" />
              {images.length > 1 && (
                <span className={css.more}>
                  <IconFont name="icon_photo" size={14} />+{images.length - 1}
                </span>
              )}
            </PressableOpacity>
          )}
          <p className={css.text}>{diary.content.trim() || NO_TEXT}</p>
        </div>
      </div>
    </article>
  );
}

/** "2026年3月7日" */
export const describeMemoryDay = (day: Date): string =>
  `${day.getFullYear()}年${day.getMonth() + 1}月${day.getDate()}日`;
