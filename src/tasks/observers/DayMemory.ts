import { getDeviceTimezone } from '#core/dates/day.ts';

/** A few months around the one on show. */
const MOST_DAYS = 200;

/** Keeps something for each day, "YYYY-MM-DD". After a journey to another time zone all days are new ones. */
export class DayMemory<Value extends object> {
  readonly #make: (day: string) => Value;
  readonly #days = new Map<string, Value>();
  #zone = '';

  constructor(make: (day: string) => Value) {
    this.#make = make;
  }

  get(days: readonly string[]): Value[] {
    const zone = getDeviceTimezone();
    if (zone !== this.#zone) this.#days.clear();
    this.#zone = zone;
    return days.map((day) => this.#days.get(day) ?? this.#add(day));
  }

  #add(day: string): Value {
    if (this.#days.size >= MOST_DAYS) this.#days.delete(this.#days.keys().next().value!);
    const value = this.#make(day);
    this.#days.set(day, value);
    return value;
  }
}
