// Calendars for the gallery: the month picker, and a strip of weeks with days of its own.
import { useState } from 'react';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { DayCell, DayGrid } from '#ui/calendar/DayGrid.tsx';
import { EndlessCalendar } from '#ui/calendar/EndlessCalendar.tsx';
import { MonthPicker } from '#ui/calendar/MonthPicker.tsx';
import { WeekdayHeader } from '#ui/calendar/WeekdayHeader.tsx';
import css from './CalendarSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

const START = new Date(2026, 2, 14);
const isSaturday = (day: Date) => day.getDay() === 6;
const isBeforeStart = (day: Date) => day < START;

export function CalendarSection() {
  const [date, setDate] = useState(START);
  const [months] = useState(() => new CalendarMotion(START));
  const [fromToday] = useState(() => new CalendarMotion(START));
  const [weeks] = useState(() => new CalendarMotion(START, 'week'));
  return (
    <Specimens>
      <Specimen name="MonthPicker">
        <MonthPicker motion={months} date={date} onPressDate={setDate} isMarked={isSaturday} />
      </Specimen>
      <Specimen name="MonthPicker isDisabled">
        <MonthPicker motion={fromToday} date={date} onPressDate={setDate} isDisabled={isBeforeStart} />
      </Specimen>
      <Specimen name="EndlessCalendar, DayGrid, WeekdayHeader">
        <WeekdayHeader style={{ height: 30 }} />
        <div className={css.weeks}>
          <EndlessCalendar
            motion={weeks}
            onPressDay={setDate}
            renderPage={(firstDay) => <Week firstDay={firstDay} selected={formatDateToYMD(date)} />}
          />
        </div>
      </Specimen>
    </Specimens>
  );
}

function Week({ firstDay, selected }: { firstDay: string; selected: string }) {
  const first = dateFromDateOnly(firstDay);
  return (
    <DayGrid
      days={Array.from({ length: 7 }, (_, days) => formatDateToYMD(moveDays(first, days)))}
      selected={selected}
      renderDay={(day) => (
        <DayCell key={day} day={day} className={css.day}>
          {day.slice(8)}
        </DayCell>
      )}
    />
  );
}
