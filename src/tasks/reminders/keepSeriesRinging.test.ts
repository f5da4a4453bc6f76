import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeatType.ts';
import { setUpTasks } from '../testing/setUpTasks.ts';
import { addSeries, storedTasks } from '../testing/taskFixtures.ts';
import { keepSeriesRinging } from './keepSeriesRinging.ts';

const DAILY = { repeat: RepeatType.Daily };
const engine = setUpTasks('2025-03-07 08:00');

test('a series with a reminder rings on, though nobody ticks anything off', () => {
  addSeries('2025-03-07 09:00', DAILY, { reminderConfig: { type: 1, data: 10 } });
  addSeries('2025-03-07 21:00', DAILY);
  const storedAtFirst = storedTasks().length;
  vi.setSystemTime(new Date(2025, 2, 20, 8));
  keepSeriesRinging(engine.realm);
  keepSeriesRinging(engine.realm);
  expect(storedTasks().slice(storedAtFirst)).toEqual([
    '2025-03-20 09:00',
    '2025-03-21 09:00',
    '2025-03-22 09:00',
  ]);
  expect([...engine.scheduled.values()].slice(-3)).toEqual(
    [20, 21, 22].map((day) => new Date(2025, 2, day, 8, 50)),
  );
});
