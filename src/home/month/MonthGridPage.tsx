// One month of the pager, in whole weeks. As many tasks show as fit below a day's date.
import { observer } from 'mobx-react-lite';
import { memo, useMemo, type CSSProperties } from 'react';
import { useCalendarDates } from '#core/dates/calendarDates.ts';
import { formatDateToYMD } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Holiday } from '#core/schema/Holiday.ts';
import { Tag } from '#core/schema/Tag.ts';
import { useDateDisplayText } from '#home/calendar/useDateDisplayText.ts';
import { useQueryParams } from '#home/filter/FilterContextContainer.tsx';
import { useDiaryDays } from '#home/useDiaryDays.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useStores } from '#services/useStores.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { useTaskWithMonth } from '#tasks/observers/useTasksWithDays.ts';
import { DayGrid } from '#ui/calendar/DayGrid.tsx';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import css from './MonthDay.module.css';
import { MonthDay } from './MonthDay.tsx';

/** `month` is "YYYY-MM". */
export const MonthGridPage = memo(
  observer(function MonthGridPage({ month }: { month: string }) {
    // Called for the new draw it causes when the day changes; otherwise `today` would stay the
    // date of the last draw.
    useTodayUpdateContext();
    const today = formatDateToYMD(new Date());
    const { themefull } = useStores();
    // Whole weeks, so days of the neighbouring months are among them and the length is a multiple
    // of 7.
    const days = useCalendarDates(month).map(({ day }) => day);
    // The lists are read by position further down, so they have to stay in the order of `days`,
    // one for each.
    const lists = useTaskWithMonth(days, useIsFocusedNew(), useQueryParams());
    const getText = useDateDisplayText();
    const offDays = useOffDays();
    const diaryDays = useDiaryDays();
    const tags = useTagsById();
    const sizes = useCalendarType();
    const { height } = usePaneSize();
    // The pane is shared evenly by the weeks: 42 days in a height of 600 leave 100 for each day.
    const rows = fitRows(height / (days.length / 7), sizes);
    // The theme holds a percentage, and a missing one counts as 80, which gives 0.8.
    const cardAlpha = (themefull.cardOpacity ?? 80) / 100;

    // Sizes go to the styles as custom properties, which the React type does not know, hence the
    // cast. The row height here and the count given to each day come from the same calculation and
    // must stay together.
    const look = {
      '--date-row': `${sizes.monthDateRow}px`,
      '--date': `${sizes.monthDate}px`,
      '--lunar': `${sizes.monthLunar}px`,
      '--task': `${sizes.monthTask}px`,
      '--task-row': `${rows.height}px`,
      '--card-alpha': cardAlpha,
    } as CSSProperties;
    return (
      <div className={css.month} style={look}>
        <DayGrid
          days={days}
          renderDay={(day) => (
            <MonthDay
              key={day}
              list={lists[days.indexOf(day)]!}
              isToday={day === today}
              isOutside={!day.startsWith(month)}
              text={getText?.(day)}
              offDay={offDays.get(day)}
              heartSize={diaryDays.has(day) ? sizes.monthHeart : 0}
              tags={tags}
              cardAlpha={cardAlpha}
              mostTasks={rows.count}
            />
          )}
        />
      </div>
    );
  }),
);

/** The lines for tasks share what the date leaves of a day's height. */
function fitRows(
  dayHeight: number,
  { monthDateRow, monthTaskMax }: ReturnType<typeof useCalendarType>,
): { count: number; height: number } {
  // Not below 0, for a day that is lower than its date row.
  const room = Math.max(0, dayHeight - monthDateRow - 2);
  // Rounded up, so a line is never higher than the maximum but may be lower: a room of 50 with a
  // maximum of 16 gives 4 lines of 12.5.
  const count = Math.ceil(room / monthTaskMax);
  // Without room the count is 0, and dividing by it would give NaN.
  return { count, height: count === 0 ? 0 : room / count };
}

/** True: a public day off; false: a working day on a weekend. */
function useOffDays(): ReadonlyMap<string, boolean> {
  // A day without a record is missing from the map, so looking it up gives undefined, the third
  // case beside true and false.
  const holidays = useResults(activeObjects(useDatabase(), Holiday));
  // Of two records for a day the first one counts, so it comes last.
  return useMemo(
    () => new Map(holidays.items.toReversed().map(({ dateStr, isOffDay }) => [dateStr, isOffDay])),
    [holidays],
  );
}

/**
 * The map is kept between draws because it is a prop of the memoised days: a new map on each draw
 * would draw all of them anew.
 */
function useTagsById(): ReadonlyMap<string, Tag> {
  const tags = useResults(activeObjects(useDatabase(), Tag));
  return useMemo(() => new Map(tags.items.map((tag) => [tag._id, tag])), [tags]);
}
