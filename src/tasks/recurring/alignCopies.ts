// What nobody has touched on a stored occurrence follows its series. A device that has not heard yet how a series was changed,
// ended or deleted goes on storing days as they were before, and sends them to all others.
import { startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { type NewTask, updateTaskDoc } from '#core/records/taskDocs.ts';
import { partOf } from '#core/schema/recordParts.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { localDayOf } from '#core/series/generatedDay.ts';
import { readSeries } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isOpen, TaskStatus } from '#tasks/taskStatus.ts';
import { deleteTasks, outsideSeries, updateTaskStatusPure } from './changeTask.ts';
import { changeQuietly, copiedParts, isCopy, POSITION, SCHEDULE, SHARED } from './copiedParts.ts';
import { copyOfTask } from './createTask.ts';
import { marksOf } from './dateRecords.ts';
import { moveRule } from './derivedTasks.ts';
import { openDays } from './endSeries.ts';
import { generatedDayOf, occurrenceOf } from './recurringEngine.ts';

/** What an occurrence has of its series, part by part. It reads alike in all time zones. */
const CONTENT: Readonly<Record<string, (task: Task | NewTask) => unknown>> = {
  title: ({ title }) => title,
  level: ({ level }) => level,
  tagId: ({ tagId }) => tagId,
  categoryId: ({ categoryId, subCategoryId }) => [categoryId, subCategoryId],
  detail: ({ detail }) => detail,
  attachment: ({ attachment }) => [...(attachment ?? [])],
  subTasks: ({ subTasks }) => Array.from(subTasks ?? [], (item) => item.title),
  [SCHEDULE]: ({ isWhole, time, reminderConfig }) => [
    isWhole || Number(time),
    reminderConfig?.type,
    reminderConfig?.data,
    reminderConfig?.time,
  ],
};
const ALL = Object.keys(CONTENT);

/**
 * For after a complete sync: before, a copy that seems wrong may only wait for its series to arrive. A series that can't be
 * read is passed over.
 */
export function alignCopies(database: Database): void {
  const occurrences = activeObjects(database, Task).filtered(
    'recurringTaskId != null AND generatedAt != null',
  );
  for (const [ruleId, tasks] of Map.groupBy(occurrences.items, ({ recurringTaskId }) => recurringTaskId!)) {
    const rule = database.find(RecurringTask, ruleId);
    if (!rule) continue;
    try {
      runWrite(() => alignSeries(database, rule, tasks), database);
    } catch (error) {
      AppLogger.warn('【周期任务】无法更新已生成的任务', ruleId, error);
    }
  }
}

function alignSeries(database: Database, rule: RecurringTask, tasks: readonly Task[]): void {
  const series = readSeries(rule);
  const template = series && copyOfTask(database, series.master);
  // The marks of days that were stored elsewhere meanwhile lie where the series was before.
  if (template) moveRule(database, rule._id, template);
  if (template) for (const task of tasks) if (!isOpen(task)) follow(task, template, SHARED);

  const markOn = marksOf(rule);
  const goneDays = new Set<string>();
  for (const task of tasks.filter(isOpen)) {
    const day = generatedDayOf(task)!;
    const date = localDayOf(day, series?.dayShift ?? 0);
    if (series?.fallsOn(date) && markOn(day) !== 'delete') {
      followOnDay(task, occurrenceOf(database, rule, series, date, task._id));
    } else if (isCopy(task)) {
      changeQuietly(task, () => deleteTasks(database, [task]));
      goneDays.add(day);
    } else leaveBehind(task, series !== null);
  }
  // The series may come to them another time.
  if (goneDays.size > 0) openDays(database, rule, (day) => goneDays.has(day) && markOn(day) !== 'delete');
}

function followOnDay(task: Task, copy: NewTask): void {
  const isPast = copy.generatedAt! < startOfDay(new Date());
  follow(task, copy, isPast ? SHARED : ALL);
  // All days up to this one were finished in one go.
  if (copy.status === TaskStatus.Finished && copiedParts(task)('status'))
    changeQuietly(task, () => updateTaskStatusPure(task, TaskStatus.Finished));
}

/** What a user made of the day stays, but rings only at a time that they chose for it. */
function leaveBehind(task: Task, hasSeries: boolean): void {
  const isCopied = copiedParts(task);
  if (ringsAt(task) && isCopied(SCHEDULE))
    changeQuietly(task, () => updateTaskDoc(task, { reminderConfig: {} }));
  // No list shows the members of a series, and no search finds them.
  if (!hasSeries && ALL.some(isCopied))
    changeQuietly(task, () => updateTaskDoc(task, { ...outsideSeries, repeat: RepeatType.None }));
}

function follow(task: Task, copy: NewTask, parts: readonly string[]): void {
  const differing = parts.filter((part) => !deepEqual(CONTENT[part]!(task), CONTENT[part]!(copy)));
  const behind = differing.length > 0 ? differing.filter(copiedParts(task)) : [];
  if (behind.length === 0) return;
  // A new time brings a new place in the day.
  if (behind.includes(SCHEDULE)) behind.push(POSITION);
  const news = Object.entries(copy).filter(([name]) => behind.includes(partOf(Task.modelName, name)));
  changeQuietly(task, () => updateTaskDoc(task, Object.fromEntries(news)));
}
