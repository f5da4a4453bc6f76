// A day of a calendar with its festival, its solar term or its lunar day below the number.
import type { ComponentProps, ReactNode } from 'react';
import { DayCell } from '#ui/calendar/DayGrid.tsx';
import css from './LunarDayCell.module.css';
import type { GetDateDisplayText } from './useDateDisplayText.ts';

interface LunarDayCellProps extends ComponentProps<typeof DayCell> {
  getText: GetDateDisplayText | null;
  /** The number, or what stands in its place. */
  children: ReactNode;
}

export function LunarDayCell({ getText, children, ...cell }: LunarDayCellProps) {
  const { text, isFestival } = getText?.(cell.day) ?? {};
  return (
    <DayCell {...cell} className={css.day}>
      <span className={css.number}>{children}</span>
      <span className={css.text} data-festival={isFestival}>
        {text}
      </span>
    </DayCell>
  );
}
