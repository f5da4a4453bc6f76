// The stored days of a series follow it: when a user changes it, and after a sync. A device that has not heard yet how a series was
// changed, ended or deleted goes on storing days as they were before, and sends them to all others.
import { moveDays } from '#core/dates/day.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { isGeneratedId } from '#core/records/hashedId.ts';
import { activeObjects, hardDeleteModel } from '#core/records/recordLayer.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { dayOfMidnight, generatedDay, localDayOf, markedDay } from '#core/series/generatedDay.ts';
import { occurrenceTime, readSeries, type Series } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import { deleteTasks, scheduleFields } from './changeTask.ts';
import { changeQuietly, isCopy } from './copiedParts.ts';
import { copyOfTask } from './createTask.ts';
import { addDeriveDateToRecurringTaskDateRecord, dateRecordsOf, marksOf } from './dateRecords.ts';
import { moveRule } from './derivedTasks.ts';
import {
  followedParts,
  followOnDay,
  type Follows,
  followShared,
  followsWhole,
  joinItems,
  leaveBehind,
  moveWithSeries,
  takeOut,
} from './followSeries.ts';
import { occurrenceDayOf, occurrenceOf, occurrencesOf, openDays } from './recurringEngine.ts';

/**
 * For after a complete sync: before, a copy that seems wrong may only wait for its series to arrive. A series that can't be
 * read is passed over. `pause`: what others do between two series, which may have thousands of days.
 */
export async function alignCopies(database: Database, pause = async (): Promise<void> => {}): Promise<void> {
  const occurrences = activeObjects(database, Task).filtered('recurringTaskId != null AND status != 9');
  for (const ruleId of new Set(occurrences.items.map(({ recurringTaskId }) => recurringTaskId!))) {
    alignRule(database, ruleId);
    await pause();
  }
}

function alignRule(database: Database, ruleId: string): void {
  const rule = database.find(RecurringTask, ruleId);
  if (!rule) return;
  try {
    runWrite(() => {
      mendFirstDay(rule);
      alignSeries(database, rule, occurrencesOf(database, ruleId), followedParts(database, rule));
    }, database);
  } catch (error) {
    AppLogger.warn('【周期任务】无法更新已生成的任务', ruleId, error);
  }
}

/** Changes a series, and with it all that nobody has touched on its days. */
export function changeWithDays(database: Database, rule: RecurringTask, change: () => void): void {
  const days = occurrencesOf(database, rule._id);
  const followsBefore = followedParts(database, rule);
  const follows = new Map(days.map((task) => [task, followsBefore(task)]));
  change();
  alignSeries(database, rule, days, (task) => follows.get(task)!);
}

/** The rule says which days a series has. The master may bring back an old first day, with the clock time that another device chose. */
function mendFirstDay(rule: RecurringTask): void {
  const series = readSeries(rule);
  if (!series || !rule.holdsFrom) return;
  const { master, start, dayShift } = series;
  const first = dayOfMidnight(rule.startDate);
  if (generatedDay(start, dayShift) === first) return;
  const time = occurrenceTime(series, localDayOf(first, dayShift));
  const fields = scheduleFields(time, master.isWhole ?? true, master.reminderConfig);
  changeQuietly(master, () => updateTaskDoc(master, fields));
}

function alignSeries(
  database: Database,
  rule: RecurringTask,
  tasks: readonly Task[],
  followsOf: (task: Task) => Follows,
): void {
  const series = readSeries(rule);
  const template = series && copyOfTask(database, series.master);
  // The marks of days that were stored elsewhere meanwhile lie where the series was before.
  if (template) moveRule(database, rule._id, template);

  if (series) for (const task of tasks) joinItems(task, series.master);

  const markOn = marksOf(rule);
  // Of two marks on a day earlier versions heed the other one, and would store the day again after each sync.
  for (const record of dateRecordsOf(rule._id))
    if (record.type === 'derive' && markOn(markedDay(record)) === 'delete') hardDeleteModel(record);
  const dateOf = (day: string) => localDayOf(day, series?.dayShift ?? 0);
  const isItsDay = (day: string) =>
    series !== null && markOn(day) !== 'delete' && series.fallsOn(dateOf(day));
  const copyOn = (day: string, { _id }: Task) => occurrenceOf(database, rule, series!, dateOf(day), _id);
  const leftDays = new Set<string>();
  const stays = new Map<string, Task>();

  if (series) {
    for (const task of findFirstTasks(rule, tasks, followsOf)) {
      const day = occurrenceDayOf(task)!;
      const taken = new Set(tasks.filter((other) => other !== task && !isCopy(other)).map(occurrenceDayOf));
      const isFree = (each: string) => isItsDay(each) && !taken.has(each);
      const next = isFree(day) ? null : findDay(series, isFree);
      if (!next) continue;
      moveWithSeries(task, copyOn(next, task), followsOf(task));
      leftDays.add(day);
    }
  }

  const byDay = Map.groupBy(tasks, occurrenceDayOf);
  // Two devices may have begun the series on different days.
  const hasTwin = (task: Task, day: string) =>
    byDay.get(day)!.some((other) => other !== task && (!isCopy(other) || other._id < task._id));
  for (const task of tasks) {
    const day = occurrenceDayOf(task);
    if (!day) {
      takeOut(task);
      continue;
    }
    if (isCopy(task) && (hasTwin(task, day) || !isItsDay(day))) {
      changeQuietly(task, () => deleteTasks(database, [task]));
      leftDays.add(day);
      continue;
    }
    stays.set(day, task);
    if (isOpen(task) && isItsDay(day)) followOnDay(task, copyOn(day, task), followsOf(task));
    else if (isOpen(task)) leaveBehind(task, followsOf(task), series !== null);
    else if (template) followShared(task, template);
  }
  for (const [day, { time }] of series ? stays : []) {
    // It may have come back from a device that has not heard that the series had lost the day.
    if (markOn(day) === null)
      addDeriveDateToRecurringTaskDateRecord(rule, dateOf(day), { derivedTime: time });
  }
  // The series may come to them another time.
  if (leftDays.size > 0) openDays(database, rule, (day) => leftDays.has(day) && markOn(day) !== 'delete');
}

/**
 * Tasks that a series was begun with, while nobody has written on them. They are no copies that could go with their day: others may
 * have written on them before they hear that the task repeats.
 */
const findFirstTasks = (
  rule: RecurringTask,
  tasks: readonly Task[],
  followsOf: (task: Task) => Follows,
): Task[] =>
  tasks.filter((task) => {
    const day = occurrenceDayOf(task);
    const isUntouched = isOpen(task) && !isCopy(task) && followsWhole(followsOf(task));
    return day && isUntouched && !isGeneratedId(task._id, Task.modelName, rule._id, day);
  });

/** More days in a row than anybody has touched. */
const MOST_TRIED = 1000;

function findDay(series: Series<Task>, isRight: (day: string) => boolean): string | null {
  let date = series.nextAfterDay(moveDays(series.from, -1));
  for (let tried = 0; date && tried < MOST_TRIED; tried++) {
    const day = generatedDay(date, series.dayShift);
    if (isRight(day)) return day;
    date = series.nextAfterDay(date);
  }
  return null;
}
