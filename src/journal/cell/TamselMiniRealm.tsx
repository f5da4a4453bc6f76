// The card of a week's journal beside the days of the week. It leads to the journal, and never makes one.
import { observer } from 'mobx-react-lite';
import { type CSSProperties, useRef } from 'react';
import { getCurrentWeekFormat } from '#core/dates/dateText.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { hasAiReview } from '#core/records/weekJournal.ts';
import type { Note } from '#core/schema/Note.ts';
import { diaryLockStore } from '#diary/lock/DiaryLockStore.ts';
import { DiaryWords } from '#diary/lock/DiaryWords.tsx';
import { WeekCellHeader } from '#home/week/WeekCellHeader.tsx';
import { useWeekJournals } from '#journal/useWeekJournals.ts';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import { countLines, layoutNoteCover, layoutTexts, SIDE_PADDING } from './layoutNoteCover.ts';
import { NoteCover } from './NoteCover.tsx';
import css from './TamselMiniRealm.module.css';

/** `firstDay` is "YYYY-MM-DD". */
export function TamselMiniRealm({ firstDay }: { firstDay: string }) {
  const card = useRef<HTMLElement>(null);
  // The preview is drawn only once there is a size, because the numbers of lines and the frame of
  // the cover are worked out from the card's width and height.
  const size = useElementSize(card);
  const journals = useWeekJournals(firstDay);
  // Its time goes into the route as weekStartDate. No journal's id goes along, even when one is
  // previewed, so the page gets the same parameter for an empty week as for a full one.
  const day = dateFromDateOnly(firstDay);
  // The page that the card leads to has them all.
  const isAlone = journals.length <= 1;
  // With several journals the preview takes the first, and the subtitle gives their number in
  // place of the week.
  return (
    <section ref={card} className={css.card} aria-label="周记">
      <WeekCellHeader
        title="周记"
        subTitle={` (${isAlone ? getCurrentWeekFormat(day) : `${journals.length}篇`})`}
      />
      <button
        type="button"
        className={`flush ${css.body}`}
        onClick={() => rootNavigation.navigate('NoteCreatePage', { weekStartDate: day.getTime() })}
      >
        {size && <JournalPreview note={journals[0] ?? null} size={size} />}
      </button>
    </section>
  );
}

/** Layout pixels: in a wide window, a card of this height has room for more lines. */
const ROOMY_HEIGHT = 300;
/** Between two lines of text. */
const LEADING = 4;

/**
 * Chooses what stands in the card, in falling order: the user's own text or pictures, then a
 * review alone, then the invitation to write. An observer, so that the choice is made again when
 * the text, the pictures or the review change.
 */
const JournalPreview = observer(function JournalPreview({ note, size }: { note: Note | null; size: Size }) {
  const { isWide } = useWindowClass();
  // Both are needed: a card 340 high in a narrow window still gets the smaller numbers of lines.
  const isRoomy = isWide && size.height >= ROOMY_HEIGHT;
  // Stands after the hook, so that the hooks run in the same order whether or not there is a
  // journal.
  if (!note) return <EmptyNote />;
  // Empty entries are dropped here, so the length counts only pictures with an address. That
  // length decides below whether room is kept for a cover.
  const images = uploadStore
    .picturesOf({ type: UploadType.note, oid: note._id }, note.attachment)
    .filter(Boolean);
  // Text of nothing but spaces and line breaks counts as none. Pictures alone are enough, and
  // NotePreview then puts a faint prompt where the text would be.
  if (note.content.trim() || images.length > 0) {
    return <NotePreview note={note} images={images} size={size} isRoomy={isRoomy} />;
  }
  return hasAiReview(note) ? <AiHeroPreview note={note} size={size} isRoomy={isRoomy} /> : <EmptyNote />;
});

/**
 * Serves a week without a journal as well as a journal with neither text, pictures nor review.
 */
function EmptyNote() {
  const { weekTask } = useCalendarType();
  return (
    <span className={css.empty} style={{ fontSize: weekTask }}>
      记录本周的生活
      <IconFont name="icon_edit" size={16} />
    </span>
  );
}

interface PreviewProps {
  note: Note;
  /** Of the card. */
  size: Size;
  isRoomy: boolean;
}

/**
 * Sets the number of lines after which the text is cut. It must agree with the line height in the
 * same style, as the number was counted from it.
 */
const lines = (count: number): CSSProperties => ({ WebkitLineClamp: count });

/** Nobody has written yet, but there is a review. */
const AiHeroPreview = observer(function AiHeroPreview({ note, size, isRoomy }: PreviewProps) {
  // The mood in the top line stands outside DiaryWords, so the lock is asked for here: while it is
  // on, or without a mood, the general label shows. The unread dot needs aiHasRead to be exactly
  // false; a missing value shows none.
  const { tamselHero, tamselHeroLine, tamselMeta } = useCalendarType();
  const metaLine = tamselMeta + LEADING;
  // The top line and the hint take one metaLine each. With a metaLine of 15 and a hero line of 24,
  // a card 200 high leaves 200 - 26 - 10 - 30 = 134, which is 5 lines, also the most when the card
  // is not roomy.
  const count = countLines(size.height, 2 * metaLine, tamselHeroLine, isRoomy ? 8 : 5);
  return (
    <>
      <span className={css.eyebrow} style={{ fontSize: tamselMeta, height: metaLine }}>
        <span className={css.star}>✦</span>
        {(!diaryLockStore.isLocked && note.aiMood) || 'AI 回顾'}
        {note.aiHasRead === false && <span className={css.unread} role="img" aria-label="未读" />}
      </span>
      <span
        className={css.lines}
        style={{ font: `${tamselHero}px/${tamselHeroLine}px var(--font)`, ...lines(count) }}
      >
        <DiaryWords>{note.aiSummary.body}</DiaryWords>
      </span>
      <span className={css.hint} data-low={!isRoomy} style={{ fontSize: tamselMeta, height: metaLine }}>
        写周记
        <IconFont name="icon_edit" size={tamselMeta + 1} />
      </span>
    </>
  );
});

function NotePreview({ note, images, size, isRoomy }: PreviewProps & { images: readonly string[] }) {
  const { weekTask, tamselAi, tamselAiLine } = useCalendarType();
  // This height goes both into the layout and into the font below. If the two differed, the
  // counted lines would no longer fill the room meant for them.
  const textLine = weekTask + LEADING;
  const hasAi = hasAiReview(note);
  const card = { ...size, textLine, aiLine: tamselAiLine, hasAi, isRoomy };
  // Without pictures the cover is null and NoteCover is left out. A card 200 high with text lines
  // of 16 and no review then has room for 10 lines, and gets the most allowed, 8.
  const { cover, contentLines, aiLines } = images.length > 0 ? layoutNoteCover(card) : layoutTexts(card);
  const hasText = note.content.trim() !== '';
  return (
    <>
      <span className={css.text} data-roomy={isRoomy}>
        <span
          className={css.lines}
          data-faint={!hasText}
          style={{ font: `${weekTask}px/${textLine}px var(--font)`, ...lines(contentLines) }}
        >
          {hasText ? note.content : '关于这周我有一些话想说'}
        </span>
      </span>
      {cover && <NoteCover images={images} cover={cover} contentWidth={size.width - 2 * SIDE_PADDING} />}
      {hasAi && (
        <span className={css.review}>
          <span
            className={css.lines}
            style={{ font: `${tamselAi}px/${tamselAiLine}px var(--font)`, ...lines(aiLines) }}
          >
            <span className={css.star}>✦ </span>
            <DiaryWords>
              {note.aiMood && <b className={css.mood}>{note.aiMood} </b>}
              {note.aiSummary.body}
            </DiaryWords>
          </span>
        </span>
      )}
    </>
  );
}
