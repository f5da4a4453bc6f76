import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeatType.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { keepSeriesRinging } from './keepSeriesRinging.ts';

const DAILY = { repeat: RepeatType.Daily };
const engine = setUpTasks('2025-03-07 08:00');

test.each([
  ['2025-03-07 09:00', { type: 1, data: 10 }, '08:50', [20, 21, 22]],
  ['2025-03-07', { type: 2, data: 5, time: '20:00' }, '20:00', [25, 26, 27]],
])(
  'a series from %s with the reminder %j rings on, though nobody ticks anything off',
  (when, reminderConfig, clock, days) => {
    addSeries(when, DAILY, { reminderConfig });
    addSeries('2025-03-07 21:00', DAILY);
    const storedAtFirst = storedTasks().length;
    vi.setSystemTime(new Date(2025, 2, 20, 8));
    keepSeriesRinging(engine.realm);
    keepSeriesRinging(engine.realm);
    expect(storedTasks().slice(storedAtFirst)).toEqual(days.map((day) => when.replace('07', String(day))));
    expect([...engine.scheduled.values()].slice(-3)).toEqual(
      [20, 21, 22].map((day) => new Date(`2025-03-${day}T${clock}`)),
    );
  },
);
