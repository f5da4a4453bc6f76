// Chooses the day of an anniversary, and by which calendar it comes again. The days stand in solar months either way.
import { addMonths } from 'date-fns/addMonths';
import { addYears } from 'date-fns/addYears';
import { useState } from 'react';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { CalendarContent } from '#home/calendar/CalendarContent.tsx';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { Switch } from '#ui/controls/SwitchCell.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { describeDay } from './anniversaryTexts.ts';
import css from './LunarCalendar.module.css';
import { SelectYearMonth } from './SelectYearMonth.tsx';

/**
 * Times of day pass through untouched, so the caller must not read a meaning into the clock time
 * of what it gets back.
 */
interface LunarCalendarProps {
  /** What the choice starts with: now, when it is left out. A chosen day gets its clock time. */
  date?: Date;
  initLunar?: boolean;
  onPressDate: (date: Date, isLunar: boolean) => void;
}

/**
 * The choice lives in this component until the confirm button hands over day and calendar
 * together. Both props are only starting values: later changes to them are ignored unless the
 * component is mounted anew, as `DayRow` does through `key`.
 */
export function LunarCalendar({ date: start, initLunar = false, onPressDate }: LunarCalendarProps) {
  const [date, setDate] = useState(() => start ?? new Date());
  const [isLunar, setIsLunar] = useState(initLunar);
  const [isChoosingMonth, setIsChoosingMonth] = useState(false);
  // One motion for the life of the picker; a new one in each render would lose the month that was
  // paged to.
  const [months] = useState(() => new CalendarMotion(date));
  // The month in view, which can differ from that of `date` after paging. The month and year lists
  // mark this one as chosen.
  const visible = dateFromDateOnly(useWatched(months.shown));
  // Moves the choice and the view together, while a press on a day sets `date` alone. Steps by
  // month or year end on the last day when the target month is shorter: from 31 January, February
  // arrives as 1, 1 - 0 = 1 month is added, and the result is 28 or 29 February. Choosing March
  // next keeps that 28 or 29.
  const goTo = (day: Date) => {
    setDate(day);
    months.show(day);
  };
  return (
    <div className={css.picker}>
      <header className={css.header}>
        <PressableOpacity className={css.today} aria-label="今天" onPress={() => goTo(new Date())}>
          <span>今</span>
        </PressableOpacity>
        <button
          type="button"
          className={css.title}
          aria-expanded={isChoosingMonth}
          onClick={() => setIsChoosingMonth(true)}
        >
          {describeDay(date, isLunar)}
          <IconFont name="icon_down" size={18} />
        </button>
        <span className={css.lunar}>
          农历
          <Switch aria-label="农历" value={isLunar} onValueChange={setIsLunar} />
        </span>
      </header>
      <CalendarContent motion={months} date={date} onPressDate={setDate} />
      <ZButton title="确定" style={{ marginTop: 30 }} onPress={() => onPressDate(date, isLunar)} />
      {isChoosingMonth && (
        <SelectYearMonth
          year={visible.getFullYear()}
          month={visible.getMonth() + 1}
          onPressYear={(year) => goTo(addYears(date, year - date.getFullYear()))}
          onPressMonth={(month) => goTo(addMonths(date, month - date.getMonth()))}
          onPressCancel={() => setIsChoosingMonth(false)}
        />
      )}
    </div>
  );
}
