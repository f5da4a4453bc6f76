// What an occurrence has of its series, and how it takes over what has changed there.
import { startOfDay } from '#core/dates/day.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { hashedId } from '#core/records/hashedId.ts';
import { type CheckItem, copyOfCheck, type NewTask, updateTaskDoc } from '#core/records/taskDocs.ts';
import { quietlyAfter, tickOf, timesOf } from '#core/records/timesOf.ts';
import { partOf, type TaskPart } from '#core/schema/recordParts.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { localDayOf } from '#core/series/generatedDay.ts';
import { readSeries } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { isOpen, TaskStatus } from '#tasks/taskStatus.ts';
import { outsideSeries, updateTaskStatusPure } from './changeTask.ts';
import { changeQuietly, changeWithSeries, copiedParts, POSITION, SCHEDULE, SHARED } from './copiedParts.ts';
import { occurrenceDayOf, occurrenceOf } from './recurringEngine.ts';

/** What a day can have of its series, part by part, so that it reads alike in all time zones. null: that is the day's own. */
const CONTENT: Readonly<Record<TaskPart, ((task: Task | NewTask) => unknown) | null>> = {
  title: ({ title }) => title,
  level: ({ level }) => level,
  tagId: ({ tagId }) => tagId,
  categoryId: ({ categoryId, subCategoryId }) => [categoryId, subCategoryId],
  detail: ({ detail }) => detail || null,
  attachment: ({ attachment }) => [...(attachment ?? [])],
  subTasks: ({ subTasks }) => Array.from(subTasks ?? [], (item) => [item.title, isOpen(item)]),
  rest: ({ isWhole, dateOnly, time, reminderConfig }) => [
    isWhole ? dateOnly : Number(time),
    reminderConfig?.type,
    reminderConfig?.data,
    reminderConfig?.time,
  ],
  status: null,
  sortTime: null,
  recurringTaskId: null,
};
const READERS = Object.entries(CONTENT).flatMap(([part, read]) => (read ? { part, read } : []));
const ALL = READERS.map(({ part }) => part);

const differingParts = (task: Task, copy: NewTask, among: readonly string[] = ALL): string[] =>
  READERS.filter(({ part, read }) => among.includes(part) && !deepEqual(read(task), read(copy))).map(
    ({ part }) => part,
  );

/** Tells of the parts of an occurrence whether they follow its series. */
export type Follows = (part: string) => boolean;

export const followsWhole = (follows: Follows): boolean => ALL.every(follows);

/** Those that nobody has touched since the day was stored, and those that say the same as the series does now. */
export function followedParts(database: Database, rule: RecurringTask): (task: Task) => Follows {
  const series = readSeries(rule);
  return (task) => {
    const isCopied = copiedParts(task);
    const day = occurrenceDayOf(task);
    if (!series || !day) return isCopied;
    const date = localDayOf(day, series.dayShift);
    const own = differingParts(task, occurrenceOf(database, rule, series, date, task._id));
    return (part) => !own.includes(part) || isCopied(part);
  };
}

/** Of an open one: past days keep what was theirs alone. */
export function followOnDay(task: Task, copy: NewTask, follows: Follows): void {
  const isPast = copy.generatedAt! < startOfDay(new Date());
  follow(task, copy, isPast ? SHARED : ALL, follows);
  // All days up to this one were finished in one go.
  if (copy.status === TaskStatus.Finished && follows('status'))
    changeQuietly(task, () => updateTaskStatusPure(task, TaskStatus.Finished));
}

/** Title, priority, tag and list are the same on all days. */
export const followShared = (task: Task, template: NewTask): void =>
  follow(task, template, SHARED, copiedParts(task));

/** Puts the task on the day of the copy, for which it stands from now on. */
export function moveWithSeries(task: Task, copy: NewTask, follows: Follows): void {
  follow(task, copy, [SCHEDULE], follows);
  const { generatedAt, generatedDateOnly } = copy;
  changeWithSeries(task, () => updateTaskDoc(task, { generatedAt, generatedDateOnly }));
}

/** The series doesn't have its day any more. What a user made of it stays, but rings only at a time that they chose for it. */
export function leaveBehind(task: Task, follows: Follows, hasSeries: boolean): void {
  if (ringsAt(task) && follows(SCHEDULE))
    runWrite((tx) => {
      changeQuietly(task, () => updateTaskDoc(task, { reminderConfig: {} }));
      syncTaskNotificationAfterCommit(tx, task._id);
    });
  if (!hasSeries) takeOut(task);
}

/** No list shows the members of a series, and no search finds them. */
export const takeOut = (task: Task): void =>
  changeQuietly(task, () => updateTaskDoc(task, { ...outsideSeries, repeat: RepeatType.None }));

/** The task that a series was begun with has names of its own for its items, under which another device may tick them. */
function keepNames(items: readonly CheckItem[], own: readonly CheckItem[]): CheckItem[] {
  const named = Map.groupBy(own, ({ title }) => title);
  return items.map((item) => ({ ...item, subId: named.get(item.title)?.shift()?.subId ?? item.subId }));
}

function follow(task: Task, copy: NewTask, parts: readonly string[], follows: Follows): void {
  const behind = differingParts(task, copy, parts).filter(follows);
  if (behind.length === 0) return;
  // A new time brings a new place in the day.
  if (behind.includes(SCHEDULE)) behind.push(POSITION);
  const subTasks = keepNames(Array.from(copy.subTasks ?? []) as CheckItem[], task.subTasks);
  const news = Object.entries({ ...copy, subTasks }).filter(([name]) =>
    behind.includes(partOf(Task.modelName, name)),
  );
  runWrite((tx) => {
    changeWithSeries(task, () => updateTaskDoc(task, Object.fromEntries(news)));
    if (behind.includes(SCHEDULE)) syncTaskNotificationAfterCommit(tx, task._id);
  });
}

/**
 * Earlier versions name the check items of a day by their place. Where one of them and this one have both stored the day, an item can
 * stand there under two names: what somebody made of either stays.
 */
export function joinItems(task: Task, { subTasks }: Task): void {
  // Working out the names of all items would take longer than all else that a series asks for after a sync.
  if (task.subTasks.length <= subTasks.length) return;
  const items = new Map(task.subTasks.map((item) => [item.subId, copyOfCheck(item)]));
  const timeOf = timesOf(task);
  const gone: Record<string, number> = {};
  subTasks.forEach(({ subId, title }, place) => {
    const [placed, named] = [place, subId].map((name) => items.get(hashedId(`${task._id} ${name}`)));
    if (!placed || !named) return;
    const { title: ownTitle } = named.title === title ? placed : named;
    const { status } = isOpen(named) ? placed : named;
    items.set(named.subId, { ...named, title: ownTitle, status });
    items.delete(placed.subId);
    // Later than its tick, which would bring it back.
    gone[placed.subId] = quietlyAfter(Math.max(timeOf(placed.subId), timeOf(tickOf(placed.subId))));
  });
  if (items.size === task.subTasks.length) return;
  changeQuietly(task, () => updateTaskDoc(task, { subTasks: [...items.values()] }));
  task.changeTimes = { ...task.changeTimes, ...gone };
}
