import { RecentCache } from '#platform/objectdb/sets/RecentCache.ts';

/** A few months around the one on show. */
const MOST_DAYS = 200;

/** Keeps something for each day, "YYYY-MM-DD". After a journey to another time zone all days are new ones. */
export class DayMemory<Value extends object> {
  readonly #make: (day: string) => Value;
  #days = new RecentCache<Value>(MOST_DAYS);
  #clocks = getZoneClocks();

  constructor(make: (day: string) => Value) {
    this.#make = make;
  }

  get(days: readonly string[]): Value[] {
    const clocks = getZoneClocks();
    if (clocks !== this.#clocks) this.#days = new RecentCache(MOST_DAYS);
    this.#clocks = clocks;
    return days.map((day) => this.#days.get(day, () => this.#make(day)));
  }
}

const MONTHS = Array.from({ length: 12 }, (_, month) => month);

/**
 * Tells the device's time zone from others by its clocks through the year. The views ask after every change, and the name of
 * the zone takes ten times as long.
 */
export function getZoneClocks(): string {
  const year = new Date().getFullYear();
  return MONTHS.map((month) => new Date(year, month, 15).getTimezoneOffset()).join();
}
