// Stored occurrences that nobody has touched follow their series. A device that has not heard yet how a series was changed, ended
// or deleted goes on storing days as they were before, and sends them to all others.
import { startOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { localDayOf } from '#core/series/generatedDay.ts';
import { occurrenceTime, readSeries, type Series } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { deleteTasks } from './changeTask.ts';
import { markOf } from './dateRecords.ts';
import { changeWithSeries, isCopy } from './derivedTasks.ts';
import { openDays } from './endSeries.ts';
import { copyMaster, generatedDayOf } from './recurringEngine.ts';

/**
 * For after a complete sync: before, a copy that seems wrong may only wait for its series to arrive. A series that can't be
 * read is passed over.
 */
export function alignCopies(realm: Database): void {
  const copies = activeObjects(realm, Task).filtered('recurringTaskId != null').items.filter(isCopy);
  for (const [ruleId, tasks] of Map.groupBy(copies, ({ recurringTaskId }) => recurringTaskId!)) {
    const rule = realm.find(RecurringTask, ruleId);
    if (!rule) continue;
    try {
      const series = readSeries(rule);
      runWrite(() => tasks.forEach((task) => align(realm, rule, series, task)), realm);
    } catch (error) {
      console.warn('【周期任务】无法更新已生成的任务', ruleId, error);
    }
  }
}

/** A copy goes where the series has no such day. From today on it takes over what the series is like now. */
function align(realm: Database, rule: RecurringTask, series: Series<Task> | null, task: Task): void {
  const day = generatedDayOf(task)!;
  const date = series && localDayOf(day, series.dayShift);
  const isDeletedDay = markOf(rule, day) === 'delete';
  if (!date || !series.fallsOn(date) || isDeletedDay) {
    changeWithSeries(task, () => deleteTasks(realm, [task]));
    // The series may come to the day another time.
    if (!isDeletedDay) openDays(realm, rule, (opened) => opened === day);
  } else if (date >= startOfDay(new Date()) && !isUpToDate(task, series, date)) {
    changeWithSeries(task, () => copyMaster(realm, rule, series, date, task._id));
  }
}

const isUpToDate = (task: Task, series: Series<Task>, date: Date): boolean =>
  contentOf(task) === contentOf(series.master) &&
  (task.isWhole || Number(task.time) === Number(occurrenceTime(series, date)));

function contentOf(task: Task): string {
  const { type, data, time } = task.reminderConfig;
  return JSON.stringify([
    task.title,
    task.detail,
    task.level,
    task.tagId,
    task.categoryId,
    task.subCategoryId,
    task.isWhole,
    [type, data, time],
    task.subTasks.map(({ title }) => title),
    [...task.attachment],
  ]);
}
