// All journals of the user as a timeline, the newest first.
import { useMemo, useRef } from 'react';
import { Virtualizer } from 'virtua';
import { getCurrentWeek, getMonthsFromWeekOfStart } from '#core/dates/week.ts';
import { deleteNoteDoc } from '#core/records/journalDocs.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { dayWithin, firstDayOf } from '#core/records/weekJournal.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Note } from '#core/schema/Note.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { HistoryCell } from './HistoryCell.tsx';
import css from './NoteHistory.module.css';
import { type MonthMark, readMonths } from './readMonths.ts';

/** Below the last row, in layout pixels. */
const ROOM_BELOW = 30;

/**
 * Turns the user's journals into rows with listWeeks and draws those in view. A row leads to its
 * own journal by noteId; the empty view leads to the current week without one.
 */
export const NoteHistory = screenObserver<BaseStore, ScreenProps<RootRoutes, 'NoteHistory'>>(
  BaseStore,
  function NoteHistory({ navigation, pageStore: { realm, user } }) {
    // Added to the padding under the rows, as showSafeBottom is off for this screen, so that the
    // last row can be scrolled clear of the screen's edge.
    const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
    const notes = useResults(activeObjects(realm, Note).filtered('createdBy == $0', user));
    // Sorting and marking run over all journals, so they are repeated only when useResults returns
    // another object, not at each render.
    const weeks = useMemo(() => listWeeks(notes), [notes]);
    const scroller = useRef<HTMLDivElement>(null);
    // Must stay below the hooks: the list can become empty, or get its first journal, while the
    // screen is open.
    if (weeks.length === 0) {
      const [today] = getCurrentWeek();
      return (
        <EmptyView
          height="100%"
          tips="还没有周记哦，写下第一篇吧!"
          onPress={() => navigation.navigate('NoteCreatePage', { weekStartDate: today!.getTime() })}
        />
      );
    }
    return (
      <div ref={scroller} className={`scroller ${css.list}`}>
        <ReadableWidth style={{ paddingBottom: ROOM_BELOW + insetBottom }}>
          {/* Left alone it takes its parent, which is as high as all rows, for what scrolls. */}
          <Virtualizer scrollRef={scroller} data={weeks}>
            {({ note, monthMark, yearLabel }, index) => (
              <HistoryCell
                key={note._id}
                data={note}
                isFirst={index === 0}
                isEnd={index === weeks.length - 1}
                monthMark={monthMark}
                yearLabel={yearLabel}
                onPress={() =>
                  navigation.navigate('NoteCreatePage', {
                    weekStartDate: dayWithin(note).getTime(),
                    noteId: note._id,
                  })
                }
                onDelete={() => realm.write(() => deleteNoteDoc(note))}
              />
            )}
          </Virtualizer>
        </ReadableWidth>
      </div>
    );
  },
  { navProps: { title: '我的周记' }, showSafeBottom: false },
);

interface Week {
  note: Note;
  monthMark: MonthMark;
  /** Where the year changes. */
  yearLabel: string;
}

/**
 * Works in three passes: sort, mark the months, then label the years. The marks need the final
 * order for the first and last row, and a year label needs the mark of the row above.
 */
function listWeeks(notes: Iterable<Note>): Week[] {
  // Copies the results into an array of its own, which can be sorted, and works out each first day
  // once instead of at every comparison.
  const weeks = Array.from(notes, (note) => ({ note, firstDay: firstDayOf(note) }));
  // The newest first, as readMonths expects. Journals of the same week compare as equal and keep
  // the order in which the query gave them.
  weeks.sort((a, b) => b.firstDay.getTime() - a.firstDay.getTime());
  const marks = weeks.map(({ firstDay }, index) =>
    readMonths(getMonthsFromWeekOfStart(firstDay), {
      isFirst: index === 0,
      isEnd: index === weeks.length - 1,
    }),
  );
  return weeks.map(({ note }, index) => {
    const monthMark = marks[index]!;
    const { year } = monthMark;
    // The first row has none above it, so it always shows its year. If the week of 2025-12-29
    // comes first it says 2026, the year in which it ends; the week of 2025-12-22 below it says
    // 2025, and older ones stay empty until 2024.
    return { note, monthMark, yearLabel: year === marks[index - 1]?.year ? '' : String(year) };
  });
}
