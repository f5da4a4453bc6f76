import { getDeviceTimezone } from '#core/dates/day.ts';
import { RecentCache } from '#platform/objectdb/sets/RecentCache.ts';

/** A few months around the one on show. */
const MOST_DAYS = 200;

/** Keeps something for each day, "YYYY-MM-DD". After a journey to another time zone all days are new ones. */
export class DayMemory<Value extends object> {
  readonly #make: (day: string) => Value;
  #days = new RecentCache<Value>(MOST_DAYS);
  #zone = getDeviceTimezone();

  constructor(make: (day: string) => Value) {
    this.#make = make;
  }

  get(days: readonly string[]): Value[] {
    const zone = getDeviceTimezone();
    if (zone !== this.#zone) this.#days = new RecentCache(MOST_DAYS);
    this.#zone = zone;
    return days.map((day) => this.#days.get(day, () => this.#make(day)));
  }
}
