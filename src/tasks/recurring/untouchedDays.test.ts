import { expect, test, vi } from 'vitest';
import { startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries } from '#tasks/testing/taskFixtures.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { RecurringService } from './RecurringService.ts';
import { hasMissedDay, untouchedDays } from './untouchedDays.ts';

setUpTasks('2025-03-07 08:00');

const today = () => startOfDay(new Date());
const openDays = (rule: RecurringTask) =>
  [...untouchedDays(rule, today())].map((day) => day.slice(5)).join(' ');

describeInZones(() => {
  test.each(['2025-03-07', '2025-03-07 00:30'])('a daily series from %s, two weeks later', (first) => {
    vi.setSystemTime(new Date(2025, 2, 7, 8));
    const { rule } = addSeries(first, { repeat: RepeatType.Daily });
    expect([openDays(rule), hasMissedDay(rule, today())]).toEqual(['', false]);

    // Its first four days are stored.
    vi.setSystemTime(new Date(2025, 2, 15, 8));
    expect(openDays(rule)).toBe('03-15 03-14 03-13 03-12 03-11');
    const on = (date: string) => ({ recurringTaskId: rule._id, date });
    TaskService.delete(on('2025-03-14'));
    expect(hasMissedDay(rule, today())).toBe(true);
    RecurringService.finishUntilYesterday(rule._id);
    expect([openDays(rule), hasMissedDay(rule, today())]).toEqual(['', false]);
  });
});
