// The names of the days over a calendar, from the user's first day of the week. To a screen reader each day tells its own.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import css from './WeekdayHeader.module.css';

const NAMES = ['日', '一', '二', '三', '四', '五', '六'];

export const WeekdayHeader = observer(function WeekdayHeader({ style }: { style?: CSSProperties }) {
  const first = weekStartStore.weekStartDay;
  const { monthWeekday } = useCalendarType();
  return (
    <div className={css.names} style={{ fontSize: monthWeekday, ...style }} aria-hidden>
      {[...NAMES.slice(first), ...NAMES.slice(0, first)].map((name) => (
        <span key={name}>{name}</span>
      ))}
    </div>
  );
});
