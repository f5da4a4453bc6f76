// Only stored occurrences ring, and the next ones are stored when one is done. A series that nobody ticks off would fall
// silent after a few days.
import { moveDays } from '#core/dates/day.ts';
import { activeObjects, queryModel } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task, type ReminderConfig } from '#core/schema/Task.ts';
import { localDayOf } from '#core/series/generatedDay.ts';
import { readSeries } from '#core/series/readSeries.ts';
import { StorageUtil } from '#core/shared/StorageUtil.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { deleteTasks } from '#tasks/recurring/changeTask.ts';
import { markOf } from '#tasks/recurring/dateRecords.ts';
import { openDays } from '#tasks/recurring/endSeries.ts';
import { createNextTask, generatedDayOf } from '#tasks/recurring/recurringEngine.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import { ReminderType } from './reminderRules.ts';

/** Stores the occurrences that ring from today on, and gives the new ones. A series that can't be read is passed over. */
export function keepSeriesRinging(realm: Database): Task[] {
  return activeObjects(realm, RecurringTask).items.flatMap((rule) => {
    try {
      return runWrite(() => storeNext(realm, rule), realm);
    } catch (error) {
      console.warn('【任务通知】周期任务无法展开', rule._id, error);
      return [];
    }
  });
}

function storeNext(realm: Database, { task: master }: RecurringTask): Task[] {
  if (!master?.reminderConfig.type) return [];
  const yesterday = moveDays(new Date(), -1);
  return createNextTask(realm, master, moveDays(yesterday, daysBefore(master.reminderConfig)));
}

const daysBefore = ({ type, data }: ReminderConfig): number =>
  type === ReminderType.DaysBefore ? Number(data ?? 0) : 0;

/**
 * The same without word from the other devices. They may have deleted or ended a series that still goes on here, so the new
 * ones are noted, for `takeBackUnfounded` to look at them again.
 */
export async function keepSeriesRingingAlone(realm: Database, userId: string): Promise<void> {
  const stored = keepSeriesRinging(realm).map(({ _id }) => _id);
  if (stored.length === 0) return;
  await StorageUtil.setStringWithKey(noteKey(userId), [...(await readNote(userId)), ...stored].join());
}

/** After a complete sync: takes back what was stored alone for days that the series doesn't have. */
export async function takeBackUnfounded(realm: Database, userId: string): Promise<void> {
  const noted = await readNote(userId);
  if (noted.length === 0) return;
  runWrite(() => {
    for (const id of noted) {
      const task = queryModel(Task, id, { realm });
      if (task && isUntouched(task)) takeBackIfUnfounded(realm, task);
    }
  }, realm);
  await StorageUtil.setStringWithKey(noteKey(userId), '');
}

const noteKey = (userId: string) => `seriesStoredAlone-${userId}`;

const readNote = async (userId: string): Promise<string[]> =>
  (await StorageUtil.getStringWithKey(noteKey(userId))).split(',').filter(Boolean);

/** What a user has changed stays, whatever became of the series. */
const isUntouched = (task: Task): boolean =>
  isOpen(task) && Number(task.updatedAt) === Number(task.createdAt);

function takeBackIfUnfounded(realm: Database, task: Task): void {
  const rule = task.recurringTaskId ? realm.find(RecurringTask, task.recurringTaskId) : null;
  const day = generatedDayOf(task);
  if (!rule || !day) return;
  const series = readSeries(rule);
  const isDeletedDay = markOf(rule, day) === 'delete';
  if (series?.fallsOn(localDayOf(day, series.dayShift)) && !isDeletedDay) return;
  deleteTasks(realm, [task]);
  // Hardly newer than the task itself: an edit that another device has still to send wins.
  task.updatedAt = new Date(Number(task.createdAt) + 1);
  // The series may come to the day another time.
  if (!isDeletedDay) openDays(realm, rule, (opened) => opened === day);
}
