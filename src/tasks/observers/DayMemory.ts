/** A few months around the one on show. */
const MOST_DAYS = 200;

/** Keeps something for each day, "YYYY-MM-DD". After a journey to another time zone all days are new ones. */
export class DayMemory<Value extends object> {
  readonly #make: (day: string) => Value;
  readonly #days = new Map<string, Value>();
  #offset = 0;

  constructor(make: (day: string) => Value) {
    this.#make = make;
  }

  get(days: readonly string[]): Value[] {
    const offset = new Date().getTimezoneOffset();
    if (offset !== this.#offset) this.#days.clear();
    this.#offset = offset;
    return days.map((day) => this.#days.get(day) ?? this.#add(day));
  }

  #add(day: string): Value {
    if (this.#days.size >= MOST_DAYS) this.#days.delete(this.#days.keys().next().value!);
    const value = this.#make(day);
    this.#days.set(day, value);
    return value;
  }
}
