// The chosen day's week, above the quadrants. It turns without an end.
import { observer } from 'mobx-react-lite';
import { memo, useLayoutEffect, useState } from 'react';
import { dateFromDateOnly, formatDateToYMD } from '#core/dates/day.ts';
import { differenceInCalendarWeeksLocal, getAllDaysOfWeek, isCurrentWeek } from '#core/dates/week.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { LunarDayCell } from '#home/calendar/LunarDayCell.tsx';
import { useDateDisplayText } from '#home/calendar/useDateDisplayText.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { DayGrid } from '#ui/calendar/DayGrid.tsx';
import { EndlessCalendar } from '#ui/calendar/EndlessCalendar.tsx';
import { WeekdayHeader } from '#ui/calendar/WeekdayHeader.tsx';
import css from './EisenhowerWeekCausoul.module.css';

interface WeekStripProps {
  selectedDate: Date;
  updateSelectedDate: (date: Date) => void;
}

/** Another first day of the week is a strip of other weeks. */
export const EisenhowerWeekCausoul = observer((props: WeekStripProps) => (
  <WeekStrip key={weekStartStore.weekStartDay} {...props} />
));

/**
 * The first day of the week is also the key of this component, so a change of that setting mounts
 * a new strip with a new motion. Within one strip the chosen day comes from the parent and goes
 * back to it through updateSelectedDate.
 */
function WeekStrip({ selectedDate, updateSelectedDate }: WeekStripProps) {
  // Made once per mount. The initial day counts only then, and later days arrive through the
  // effect below.
  const [motion] = useState(() => new CalendarMotion(selectedDate, 'week'));
  // Turns the strip to a day chosen elsewhere, such as in the month calendar, before the browser
  // paints.
  useLayoutEffect(() => motion.show(selectedDate), [motion, selectedDate]);

  // Called with the first day of the week on which the strip has come to rest.
  const pickDayOf = (week: Date) => {
    // A turn that the effect above began also ends here. Without this return, a chosen Wednesday
    // would be replaced by the first day of its own week.
    if (differenceInCalendarWeeksLocal(week, selectedDate) === 0) return;
    // Turning to the present week chooses today, turning to another week chooses its first day.
    updateSelectedDate(isCurrentWeek(week) ? new Date() : week);
  };
  // As text it compares by value, so a new Date of the same day doesn't redraw the memoized weeks.
  const selected = formatDateToYMD(selectedDate);
  return (
    <div className={css.strip}>
      <WeekdayHeader style={{ height: 30 }} />
      <div className={css.weeks}>
        <EndlessCalendar
          motion={motion}
          onPressDay={updateSelectedDate}
          // Not before it rests: the quadrants would be drawn in the middle of the turn.
          onSettled={(firstDay) => pickDayOf(dateFromDateOnly(firstDay))}
          renderPage={(firstDay) => <EisenhowerWeekScene firstDay={firstDay} selected={selected} />}
        />
      </div>
    </div>
  );
}

const EisenhowerWeekScene = memo(function EisenhowerWeekScene({
  firstDay,
  selected,
}: {
  firstDay: string;
  selected: string;
}) {
  const getText = useDateDisplayText();
  return (
    <DayGrid
      days={getAllDaysOfWeek(firstDay).map(formatDateToYMD)}
      selected={selected}
      renderDay={(day) => (
        <LunarDayCell key={day} day={day} getText={getText}>
          {day.slice(8)}
        </LunarDayCell>
      )}
    />
  );
});
