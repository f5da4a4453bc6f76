// Gives every account China's public holidays and the weekend days worked in exchange, as far as they are announced.
import { HolidayUtil } from 'lunar-typescript';
import { Holiday } from '#core/schema/Holiday.ts';
import type { Backend } from './Backend.ts';
import { newRecord, newStamps } from './storage/newRecord.ts';
import { EVERYBODY } from './storage/placeOf.ts';

/** Each start brings what has been announced since the last one. */
export function publishHolidays(backend: Backend): void {
  const { records, world } = backend;
  const now = world.clock();
  const known = new Set(records.list(EVERYBODY, 'Holiday').map(({ dateStr }) => dateStr));
  const thisYear = new Date(now).getFullYear();
  const missing = [thisYear - 1, thisYear, thisYear + 1]
    .flatMap((year) => HolidayUtil.getHolidays(year))
    .filter((day) => !known.has(day.getDay()));
  backend.transaction(() => {
    for (const day of missing) {
      const dateStr = day.getDay();
      const [year, month, dayOfMonth] = dateStr.split('-').map(Number);
      const holiday = {
        _id: backend.newId(),
        name: day.getName(),
        date: new Date(`${dateStr}T00:00:00+08:00`).toISOString(),
        dateStr,
        isOffDay: !day.isWork(),
        year,
        month,
        day: dayOfMonth,
        ...newStamps(now),
      };
      records.put('Holiday', newRecord(Holiday, holiday));
    }
  });
}
