// Which month or week a calendar shows. Whoever owns one turns the calendar from outside.
import { differenceInCalendarMonths } from 'date-fns/differenceInCalendarMonths';
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { differenceInCalendarWeeksLocal, startOfWeekWithLocal } from '#core/dates/week.ts';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import type { Watched } from '#platform/screen/window/useWatched.ts';

export class CalendarMotion {
  /** Page 0 is the month or week that was shown first. */
  readonly pages = new PagerMotion();
  /** The first day of what is in view, "YYYY-MM-DD". It changes as soon as a turn passes the half. */
  readonly shown: Watched<string> = {
    current: () => this.firstDayOf(Math.round(this.pages.position.get())),
    subscribe: (listener) =>
      this.pages.position.subscribe((position, previous) => {
        if (Math.round(position) !== Math.round(previous)) listener(this.shown.current());
      }),
  };
  readonly #start: Date;
  readonly #unit: 'month' | 'week';

  constructor(start: Date, unit: 'month' | 'week' = 'month') {
    this.#start = start;
    this.#unit = unit;
  }

  /** So many months or weeks on, or back. */
  turn(by: number): void {
    void this.pages.turnTo(this.pages.target + by);
  }

  /** At once, however far away the day is. */
  show(day: Date): void {
    this.pages.jumpTo(this.pageOf(day));
  }

  pageOf(day: Date): number {
    const distance = this.#unit === 'month' ? differenceInCalendarMonths : differenceInCalendarWeeksLocal;
    return distance(day, this.#start);
  }

  firstDayOf(page: number): string {
    const start = this.#start;
    const first =
      this.#unit === 'month'
        ? new Date(start.getFullYear(), start.getMonth() + page, 1)
        : moveDays(startOfWeekWithLocal(start), 7 * page);
    return formatDateToYMD(first);
  }
}
