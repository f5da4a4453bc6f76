// A page of the diary as it comes back: why, of which day, with its first picture and its text.
import { useRef } from 'react';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { dayOf } from '#diary/diaryEntries.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { Picture } from '#ui/media/Picture.tsx';
import css from './DiaryMemoryCard.module.css';
import type { MemoryTip } from './memoryDraw.ts';

interface DiaryMemoryCardProps {
  diary: Diary;
  /** Its own, with those that are still on their way. */
  images: readonly string[];
  tip: MemoryTip | null;
  onPressViewImages: () => void;
}

const NO_TEXT = '这一天没有留下文字，但一定也发生了什么值得记得的事。';

/** Layout pixels, for the copy that the server sends. */
const PICTURE_WIDTH = 520;

export function DiaryMemoryCard({ diary, images, tip, onPressViewImages }: DiaryMemoryCardProps) {
  const air = useRef<HTMLCanvasElement>(null);
  const day = dateFromDateOnly(dayOf(diary));
  return (
    <article className={css.card}>
      <canvas ref={air} className={css.air} {...AIR} />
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
              <Picture
                src={imgUrlThumb(images[0], PICTURE_WIDTH)}
                decoding="async"
                onLoad={({ currentTarget }) => drawAir(air.current!, currentTarget)}
              />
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

/** Pixels. Drawn large, so few of them are a blur that costs nothing while the card moves. */
const AIR = { width: 24, height: 32 };
const BLUR = 4;

/** The colours of the picture, as they would shine through frosted glass: strong at the top, gone at the lower edge. */
function drawAir(canvas: HTMLCanvasElement, picture: HTMLImageElement): void {
  const { width, height } = AIR;
  // Kept out of the graphics processor, it is painted with the card instead of being a layer of its own.
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  // A few pixels drawn larger are a blur too: Safari has no filter for canvases.
  const [columns, rows] = [width / BLUR, height / BLUR];
  context.drawImage(picture, 0, 0, columns, rows);
  context.drawImage(canvas, 0, 0, columns, rows, -width / 4, -height / 4, 1.5 * width, 1.5 * height);
  const fade = context.createLinearGradient(0, 0, 0, height);
  fade.addColorStop(0, 'rgb(0 0 0 / 0.34)');
  fade.addColorStop(0.92, 'rgb(0 0 0 / 0)');
  context.globalCompositeOperation = 'destination-in';
  context.fillStyle = fade;
  context.fillRect(0, 0, width, height);
}
