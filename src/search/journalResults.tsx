// Journals, diary entries and anniversaries that were found.
import { format } from 'date-fns/format';
import { observer } from 'mobx-react-lite';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { dayWithin } from '#core/records/weekJournal.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { CurrentAnniverysary } from '#diary/anniversaries/CurrentAnniverysary.tsx';
import { dayOf } from '#diary/diaryEntries.ts';
import { whenUnlocked } from '#diary/lock/whenUnlocked.ts';
import { NoteCard } from '#journal/history/NoteCard.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
import { HighlightedText } from '#tasklist/text/HighlightedText.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { LockIcon } from '#ui/icons/outlineIcons.ts';
import css from './resultParts.module.css';
import { ResultList } from './resultParts.tsx';
import type { SearchListProps } from './SearchResultPane.tsx';

/**
 * Draws the hits among journals, diary entries and anniversaries, each kind through ResultList
 * with its own usual row height. A press leads through rootNavigation to the page where that
 * record is written, and each page takes different parameters: a journal needs its id and the
 * milliseconds of the day from dayWithin, a diary entry only its day, an anniversary only its id.
 * The diary list alone depends on a lock.
 */
export const NoteSearchList = ({ matches: { notes }, keywords }: SearchListProps) => (
  <ResultList items={notes.items} rowHeight={90}>
    {(note) => (
      <div className={`${css.card} ${css.journal}`}>
        <NoteCard
          data={note}
          highlightWords={[keywords]}
          onPress={() =>
            rootNavigation.navigate('NoteCreatePage', {
              weekStartDate: dayWithin(note).getTime(),
              noteId: note._id,
            })
          }
        />
      </div>
    )}
  </ResultList>
);

/**
 * Has to be an observer: isLocked is read while rendering, so a change of the lock draws the list
 * again. That is why the unlock button can pass whenUnlocked an empty callback.
 */
export const DiarySearchList = observer(function DiarySearchList({
  matches: { diaries },
  keywords,
}: SearchListProps) {
  const { diaryLockStore } = useStores();
  // Returns before any row is made, so no diary text is rendered while the lock is on.
  if (diaryLockStore.isLocked) return <LockPanel />;
  return (
    <ResultList items={diaries.items} rowHeight={110}>
      {(diary) => <DiaryHit diary={diary} keywords={keywords} />}
    </ResultList>
  );
});

/** The entries are there as soon as the password is. */
const LockPanel = () => (
  <div className={css.locked}>
    <span className={css.lock}>
      <LockIcon size={28} color="var(--main)" />
    </span>
    <h2>日记已锁定</h2>
    <p>如需搜索日记内容，请先解锁</p>
    <button type="button" className={css.unlock} onClick={() => whenUnlocked(() => {})}>
      解锁日记
    </button>
  </div>
);

/**
 * Passed to HighlightedText as numberOfLines; a change also alters the usual row height, which
 * DiarySearchList gives as 110.
 */
const MOST_LINES = 3;

function DiaryHit({ diary, keywords }: { diary: Diary; keywords: string }) {
  // One date serves both the label and the route, so the page opens on the day that the card
  // shows. For 5 March 2024 the label reads 2024年03月05日, and the route gets the same date in
  // milliseconds.
  const day = dateFromDateOnly(dayOf(diary));
  const { content, images } = diary;
  return (
    <PressableOpacity
      className={css.card}
      onPress={() => rootNavigation.navigate('DiaryWritePage', { date: day.getTime() })}
    >
      <span className={css.title}>
        <span className={css.day}>{format(day, 'yyyy年MM月dd日')}</span>
        {images.length > 0 && <span className={css.pictures}>{images.length}张图片</span>}
      </span>
      <span className={css.text}>
        <HighlightedText
          text={content}
          highlightWords={[keywords]}
          numberOfLines={MOST_LINES}
          smartTruncate
        />
      </span>
    </PressableOpacity>
  );
}

/**
 * The card works on what toJSONPure makes of the record, not on the record itself. Its press
 * handler is handed an object whose _id becomes the route's aid.
 */
export const AnniversarySearchList = ({ matches: { anniversaries }, keywords }: SearchListProps) => (
  <ResultList items={anniversaries.items} rowHeight={80}>
    {(anniversary) => (
      <CurrentAnniverysary
        anniversary={toJSONPure(anniversary)}
        highlightWords={[keywords]}
        onPress={({ _id }) => rootNavigation.navigate('AnniversaryCreatePage', { aid: _id })}
      />
    )}
  </ResultList>
);
