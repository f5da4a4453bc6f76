// A day to choose from a month: the month's name between two arrows, and its days on discs.
import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { useCalendarDates } from '#core/dates/calendarDates.ts';
import { combineDate, dateFromDateOnly, formatDateToYMD } from '#core/dates/day.ts';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import type { CalendarMotion } from './CalendarMotion.ts';
import { DayCell, DayGrid } from './DayGrid.tsx';
import { EndlessCalendar } from './EndlessCalendar.tsx';
import css from './MonthPicker.module.css';
import { WeekdayHeader } from './WeekdayHeader.tsx';

/** Keep its identity while the answers stay the same: the month is drawn anew with each new one. */
type DayTest = (day: Date) => boolean;

interface MonthPickerProps {
  /**
   * Has to count in months. The page takes its month from the first day in view, and a week may
   * begin in the month before. The owner can also turn the calendar through it.
   */
  motion: CalendarMotion;
  /** The chosen day. A picked one gets its clock time. */
  date: Date;
  onPressDate: (date: Date) => void;
  isMarked?: DayTest;
  isDisabled?: DayTest;
}

/**
 * Choosing is left to the owner: a press reports the day through `onPressDate`, and the disc moves
 * when `date` comes back changed. `date` does not turn the calendar; that is up to `motion`.
 */
export function MonthPicker({ motion, date, onPressDate, isMarked, isDisabled }: MonthPickerProps) {
  // Without the clock time, so a change of the hour alone gives the same string and the memoised
  // pages are not drawn anew.
  const selected = formatDateToYMD(date);
  return (
    <div className={css.picker}>
      <MonthTitle motion={motion} />
      <WeekdayHeader />
      <div className={css.pages}>
        <EndlessCalendar
          motion={motion}
          onPressDay={(day) => onPressDate(combineDate(day, date))}
          renderPage={(firstDay) => (
            <MonthPage
              month={firstDay.slice(0, 7)}
              selected={selected}
              isMarked={isMarked}
              isDisabled={isDisabled}
            />
          )}
        />
      </div>
    </div>
  );
}

/**
 * The title follows `motion.shown`, so it changes halfway through a turn and not at its end.
 * "2025-03-01" is cut to "2025-03".
 */
const MonthTitle = ({ motion }: { motion: CalendarMotion }) => (
  <div className={css.title}>
    <PressableOpacity className={css.arrow} aria-label="上个月" onPress={() => motion.turn(-1)}>
      <IconFont name="icon_left" size={20} />
    </PressableOpacity>
    <span aria-live="polite">{useWatched(motion.shown).slice(0, 7)}</span>
    <PressableOpacity className={css.arrow} aria-label="下个月" onPress={() => motion.turn(1)}>
      <IconFont name="icon_right" size={20} />
    </PressableOpacity>
  </div>
);

interface MonthPageProps extends Pick<MonthPickerProps, 'isMarked' | 'isDisabled'> {
  /**
   * "YYYY-MM". It is also the prefix by which a day is found to lie inside the month: "2025-02-28"
   * does not start with "2025-03" and is marked as outside.
   */
  month: string;
  selected: string;
}

/**
 * The pager's `renderPage` is a new function at each render of the picker, but the props made here
 * are strings and two tests. While these stay the same, `memo` spares the month.
 */
const MonthPage = memo(
  observer(function MonthPage({ month, selected, isMarked, isDisabled }: MonthPageProps) {
    useTodayUpdateContext();
    // Worked out at each drawing and not kept in a constant outside, since a calendar may stay
    // open past midnight.
    const today = formatDateToYMD(new Date());
    // DayGrid calls `renderDay` during its own render, outside this observer. Observables read
    // inside `isMarked` or `isDisabled` are therefore not tracked here, and changed answers need a
    // new function.
    return (
      <DayGrid
        days={useCalendarDates(month).map(({ day }) => day)}
        selected={selected}
        gap={4}
        renderDay={(day) => {
          // The tests get this Date and not the string. Their false must become undefined: React
          // would write `aria-disabled="false"`, and EndlessCalendar ignores presses on a cell
          // whose `ariaDisabled` is any non-empty text.
          const date = dateFromDateOnly(day);
          return (
            <DayCell
              key={day}
              day={day}
              isToday={day === today}
              className={css.day}
              data-outside={!day.startsWith(month) || undefined}
              data-marked={isMarked?.(date) || undefined}
              aria-disabled={isDisabled?.(date) || undefined}
            >
              {day === today ? '今' : date.getDate()}
            </DayCell>
          );
        }}
      />
    );
  }),
);
