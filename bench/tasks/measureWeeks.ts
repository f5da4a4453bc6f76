// What a query for the tasks of a week costs that nobody asked for before.
import { endOfDay, moveDays, startOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { dateRangeFilter, filterBy } from '#core/records/taskConditions.ts';
import { currentOwner, type RecordOwner } from '#core/shared/SharedCommon.ts';
import { Task } from '#core/schema/Task.ts';
import { queryShownTasks } from '#tasks/queries/TaskQuery.ts';
import { median } from '../Figure.ts';
import { fillWithTasks } from './fillWithTasks.ts';

const WEEKS = 300;

/** The medians, in milliseconds: 50,000 tasks in the same time as 10,000, and in five times as many years. */
export async function measureWeeks() {
  const few = await fill(10_000, 730);
  const dense = await fill(50_000, 730);
  const long = await fill(50_000, 3650);
  const times = { few: [] as number[], dense: [] as number[], long: [] as number[] };
  // They take turns, so that a busy machine slows them alike.
  for (let week = 0; week < WEEKS; week++) {
    times.few.push(queryWeek(few, week));
    times.dense.push(queryWeek(dense, week));
    times.long.push(queryWeek(long, week));
  }
  return { few: median(times.few), dense: median(times.dense), long: median(times.long) };
}

async function fill(tasks: number, days: number): Promise<RecordOwner> {
  await fillWithTasks({ tasks, rules: 0, days });
  return currentOwner();
}

function queryWeek({ realm, user }: RecordOwner, offset: number): number {
  const startDate = moveDays(startOfDay(new Date()), offset - WEEKS);
  const endDate = endOfDay(moveDays(startDate, 6));
  const start = performance.now();
  const shown = queryShownTasks({ task_result: activeObjects(realm, Task), user });
  const { length } = filterBy(shown, dateRangeFilter(startDate, endDate));
  const time = performance.now() - start;
  if (length === 0) throw new Error('The week is empty.');
  return time;
}
