import { beforeEach, expect, test, vi } from 'vitest';
import { getDeadline } from '#core/dates/dateText.ts';
import { getDateStr } from '#core/dates/getDateStr.ts';
import { getRepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import { getRecurringEndDate, getRecurringStartDate } from '#core/dates/taskDay.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { findMonthLists, shownDays } from './observers/findDayLists.ts';
import { TaskQuery } from './queries/TaskQuery.ts';
import { alignCopies } from './recurring/alignCopies.ts';
import { getTasksForRecurringTaskInRange } from './recurring/virtualOccurrences.ts';
import { checkReminderInMonth } from './reminders/checkReminderInMonth.ts';
import { ringSeriesAhead } from './reminders/seriesAhead.ts';
import { makeReminderTitle } from './reminders/reminderRules.ts';
import { resolveTask } from './resolveTask.ts';
import { toTaskRef } from './TaskRef.ts';
import { addOddCopy, pickBySeed } from './testing/oddRecords.ts';
import { setUpTasks } from './testing/setUpTasks.ts';
import { addSeries, addTask } from './testing/taskFixtures.ts';

const DAYS = ['2025-03-10', '2025-03-11', '2025-03-12', '2025-03-13', '2025-03-14'];
const MODELS: AnyModel[] = [Task, RecurringTask, RecurringTaskDateRecord];
const ROUNDS = 300;

const setup = setUpTasks('2025-03-10 08:00');

beforeEach(() => {
  device.fill(createMemoryDevice());
  fillSession(() => setup.user._id);
});

/** Asks what the screens ask, and does what follows a sync. */
async function lookAtAll(): Promise<void> {
  const { realm, user } = setup;
  const tasks = activeObjects(realm, Task);
  const rules = activeObjects(realm, RecurringTask);
  const lists = [...shownDays(DAYS, { task_result: tasks }), ...findMonthLists({}).on(DAYS)];
  for (const row of lists.flatMap((list) => list.tasks)) resolveTask(toTaskRef(row));
  for (const task of tasks) {
    getDateStr(task);
    makeReminderTitle(task.reminderConfig);
  }
  for (const rule of rules) {
    repeatStrFromRepeatInfo(getRepeatInfo(rule));
    getDeadline(getRecurringStartDate(rule));
    getDeadline(getRecurringEndDate(rule));
    getTasksForRecurringTaskInRange(rule, tasks, new Date(2025, 0, 1), new Date(2025, 11, 31));
  }
  TaskQuery.expiredCount(tasks, rules, user);
  await alignCopies(realm);
  await checkReminderInMonth(realm, user, true);
  await ringSeriesAhead(realm, user._id);
}

test('no single record, whatever it holds, keeps the others from being shown and from ringing', async () => {
  const { realm } = setup;
  const warn = vi.spyOn(console, 'warn');
  addTask('2025-03-11');
  addSeries('2025-03-10', { repeat: RepeatType.Daily }, { reminderConfig: { type: 2, data: 0 } });
  const custom = { repeat: RepeatType.Custom, customType: 'WEEK', interval: 2, weekInfo: [1] };
  addSeries('2025-03-10 09:00', custom, { reminderConfig: { type: 1, data: 0 } });
  const records = MODELS.flatMap((model) => realm.objects(model).items.map((record) => ({ model, record })));
  for (let seed = 0; seed < ROUNDS; seed++) {
    const pick = pickBySeed(seed);
    const { model, record } = pick(records);
    const { odd, story } = realm.write(() => addOddCopy(realm, model, record, pick));
    await expect(lookAtAll(), story).resolves.toBeUndefined();
    realm.write(() => realm.delete(odd));
  }
  expect(warn).not.toHaveBeenCalled();
  warn.mockRestore();
});
