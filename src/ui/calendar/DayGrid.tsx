// Whole weeks in seven equal columns, as high as their parent. What a day shows is its caller's.
import { type ComponentProps, createContext, type ReactNode, use, useState } from 'react';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import css from './DayGrid.module.css';

interface DayGridProps {
  /** "YYYY-MM-DD" each. */
  days: readonly string[];
  /** The chosen one, wherever it lies. */
  selected?: string;
  /** Pixels between two weeks. */
  gap?: number;
  /** Draws a `DayCell`. */
  renderDay: (day: string) => ReactNode;
}

const GridContext = createContext<{ selected?: string; tabStop?: string }>({});

export function DayGrid({ days, selected, gap, renderDay }: DayGridProps) {
  const [focused, setFocused] = useState<string>();
  // The Tab key reaches one day, the arrow keys all others. The second week lies in the month itself, whatever it is.
  const tabStop = [focused, selected].find((day) => day && days.includes(day)) ?? days[7] ?? days[0];
  const weeks = Array.from({ length: days.length / 7 }, (_, week) => days.slice(week * 7, week * 7 + 7));
  return (
    <GridContext value={{ selected, tabStop }}>
      <div
        className={css.grid}
        style={{ gap }}
        role="grid"
        onFocus={(event) => setFocused((event.target as HTMLElement).dataset.day)}
      >
        {weeks.map((week) => (
          <div key={week[0]} className={css.week} role="row">
            {week.map(renderDay)}
          </div>
        ))}
      </div>
    </GridContext>
  );
}

interface DayCellProps extends ComponentProps<'button'> {
  /** "YYYY-MM-DD" */
  day: string;
  isToday?: boolean;
}

/** A day that can be pressed. Its style finds the chosen one by `aria-selected`. */
export function DayCell({ day, isToday, className = '', ...rest }: DayCellProps) {
  const { selected, tabStop } = use(GridContext);
  return (
    <button
      type="button"
      role="gridcell"
      aria-label={nameOf(day)}
      aria-selected={day === selected}
      aria-current={isToday ? 'date' : undefined}
      tabIndex={day === tabStop ? 0 : -1}
      {...rest}
      className={`flush ${css.day} ${className}`}
      data-day={day}
    />
  );
}

/** "3月14日 周六" */
function nameOf(day: string): string {
  const date = dateFromDateOnly(day);
  return `${date.getMonth() + 1}月${date.getDate()}日 ${formatWeekDay(date.getDay())}`;
}
