// Months or weeks without an end: turned by finger, by their motion, and by the arrow keys on a day.
import { type KeyboardEvent, type MouseEvent, type ReactNode, useRef } from 'react';
import { flushSync } from 'react-dom';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { EndlessPager } from '#platform/screen/pagers/EndlessPager.tsx';
import type { CalendarMotion } from './CalendarMotion.ts';
import css from './EndlessCalendar.module.css';

interface EndlessCalendarProps {
  motion: CalendarMotion;
  /** Draws a `DayGrid`. The first day is "YYYY-MM-DD". */
  renderPage: (firstDay: string) => ReactNode;
  /** The local midnight of the day. Heard here for all days, so that no page is drawn anew because of it. */
  onPressDay?: (day: Date) => void;
  /** A finger has turned it, and it rests on the month or week with this first day, "YYYY-MM-DD". */
  onSettled?: (firstDay: string) => void;
}

const DAYS_BY_KEY: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowRight: 1,
  ArrowUp: -7,
  ArrowDown: 7,
};

export function EndlessCalendar({ motion, renderPage, onPressDay, onSettled }: EndlessCalendarProps) {
  const view = useRef<HTMLDivElement>(null);

  const focusDay = (day: Date) => {
    if (motion.pageOf(day) !== motion.pageOf(dateFromDateOnly(motion.shown.current())))
      flushSync(() => motion.show(day));
    const cells = view.current!.querySelectorAll<HTMLElement>(`[data-day="${formatDateToYMD(day)}"]`);
    [...cells].find((cell) => !cell.closest('[inert]'))?.focus();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const { day } = (event.target as HTMLElement).dataset;
    const days = DAYS_BY_KEY[event.key];
    if (!day || !days) return;
    event.preventDefault();
    focusDay(moveDays(dateFromDateOnly(day), days));
  };

  const onClick = (event: MouseEvent) => {
    const cell = (event.target as HTMLElement).closest<HTMLElement>('[data-day]');
    if (cell && !cell.ariaDisabled) onPressDay?.(dateFromDateOnly(cell.dataset.day!));
  };

  return (
    <div ref={view} className={css.view} onKeyDown={onKeyDown} onClick={onClick}>
      <EndlessPager
        motion={motion.pages}
        renderPage={(page) => renderPage(motion.firstDayOf(page))}
        onSettled={(page) => onSettled?.(motion.firstDayOf(page))}
      />
    </div>
  );
}
