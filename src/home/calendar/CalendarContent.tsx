// A month calendar without an end that tells of each day its festival, solar term or lunar day.
import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { useCalendarDates } from '#core/dates/calendarDates.ts';
import { combineDate, formatDateToYMD } from '#core/dates/day.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import type { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { DayGrid } from '#ui/calendar/DayGrid.tsx';
import { EndlessCalendar } from '#ui/calendar/EndlessCalendar.tsx';
import { WeekdayHeader } from '#ui/calendar/WeekdayHeader.tsx';
import { HeartIconFill } from '#ui/icons/filledIcons.ts';
import css from './CalendarContent.module.css';
import { LunarDayCell } from './LunarDayCell.tsx';
import { useDateDisplayText } from './useDateDisplayText.ts';

export interface MonthLook {
  /** Days with a heart, "YYYY-MM-DD". Keep its identity while they stay the same. */
  markedDates?: ReadonlySet<string>;
  /** With `false` the year and the month don't stand large behind the days. */
  showBgYearMonth?: boolean;
}

interface CalendarContentProps extends MonthLook {
  /** Tells the month in view, and shows another one: `motion.show(day)`. */
  motion: CalendarMotion;
  /** The chosen day. A picked one gets its clock time. */
  date: Date;
  onPressDate: (date: Date) => void;
}

/** 360 high, less where there is less room. */
export function CalendarContent({ motion, date, onPressDate, ...look }: CalendarContentProps) {
  const selected = formatDateToYMD(date);
  return (
    <div className={css.calendar}>
      <WeekdayHeader />
      <div className={css.pages}>
        <EndlessCalendar
          motion={motion}
          onPressDay={(day) => onPressDate(combineDate(day, date))}
          renderPage={(firstDay) => (
            <LazyCalendarPager yearmonth={firstDay.slice(0, 7)} select={selected} {...look} />
          )}
        />
      </div>
    </div>
  );
}

interface LazyCalendarPagerProps extends MonthLook {
  /** "YYYY-MM" */
  yearmonth: string;
  /** "YYYY-MM-DD" */
  select: string;
}

const LazyCalendarPager = memo(
  observer(function LazyCalendarPager({
    yearmonth,
    select,
    markedDates,
    showBgYearMonth = true,
  }: LazyCalendarPagerProps) {
    useTodayUpdateContext();
    const getText = useDateDisplayText();
    const today = formatDateToYMD(new Date());
    const [year, month] = yearmonth.split('-').map(Number);
    return (
      <>
        {showBgYearMonth && (
          <p className={css.ground} aria-hidden>
            {year}年<span>{month}月</span>
          </p>
        )}
        <DayGrid
          days={useCalendarDates(yearmonth).map(({ day }) => day)}
          selected={select}
          gap={4}
          renderDay={(day) => {
            const isOutside = !day.startsWith(yearmonth);
            return (
              <LunarDayCell
                key={day}
                day={day}
                getText={getText}
                isToday={day === today}
                data-outside={isOutside || undefined}
              >
                {day === today ? '今' : Number(day.slice(8))}
                {!isOutside && markedDates?.has(day) && (
                  <span className={css.heart}>
                    <HeartIconFill size={8} color="currentColor" />
                  </span>
                )}
              </LunarDayCell>
            );
          }}
        />
      </>
    );
  }),
);
