// The frame of a diary page: its day as the title, and under that a calendar that leads to other days.
import { useState, type ReactNode } from 'react';
import { dateFromDateOnly, formatDateToYMD } from '#core/dates/day.ts';
import { useWrittenDays } from '#diary/useWrittenDays.ts';
import { CalendarBackdrop } from '#home/calendar/CalendarBackdrop.tsx';
import { NavBar } from '#services/NavBar.tsx';
import { CalendarMotion } from '#ui/calendar/CalendarMotion.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './DayChoice.module.css';

interface DayChoiceProps {
  /** "YYYY-MM-DD" */
  day: string;
  onChoose: (day: string) => void;
  /** At the right of the title. */
  action: ReactNode;
  children: ReactNode;
}

export function DayChoice({ day, onChoose, action, children }: DayChoiceProps) {
  const date = dateFromDateOnly(day);
  const [isOpen, setIsOpen] = useState(false);
  const [months] = useState(() => new CalendarMotion(date));
  const writtenDays = useWrittenDays();

  const toggle = () => {
    if (!isOpen) months.show(date);
    setIsOpen(!isOpen);
  };
  const choose = (chosen: Date) => {
    setIsOpen(false);
    onChoose(formatDateToYMD(chosen));
  };
  return (
    <>
      <NavBar
        renderTitleView={() => (
          <h1 className={css.title}>
            <button type="button" aria-expanded={isOpen} onClick={toggle}>
              {describe(day)}
              <IconFont name="icon_down" size={14} />
            </button>
          </h1>
        )}
        renderRightView={() => action}
      />
      <div className={css.page}>
        {children}
        <CalendarBackdrop
          isShown={isOpen}
          motion={months}
          selectedDate={date}
          markedDates={writtenDays}
          onPressDate={choose}
          onPressBackdrop={() => setIsOpen(false)}
        />
      </div>
    </>
  );
}

const describe = (day: string) => `${day.slice(0, 4)}年${day.slice(5, 7)}月${day.slice(8)}日`;
