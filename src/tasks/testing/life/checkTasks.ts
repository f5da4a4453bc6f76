// What must be true of all tasks at every moment.
import { dateFromDateOnly, formatDateToYMD, toDate } from '#core/dates/day.ts';
import { isGeneratedId } from '#core/records/hashedId.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { readSeries } from '#core/series/readSeries.ts';
import { dayOfMidnight, generatedDay } from '#core/series/generatedDay.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { generatedDayOf } from '#tasks/recurring/recurringEngine.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { ordersDone } from '#tasks/testing/ringing.ts';
import { daysAround, occurrenceOf, type Life } from './Life.ts';

export async function checkTasks(life: Life): Promise<void> {
  checkShown(life);
  await checkNotifications(life);
}

export function checkShown(life: Life): void {
  const tasks = life.tasks.filter((task) => !isMaster(task));
  const days = new Set([...tasks.flatMap((task) => dayOf(task) ?? []), ...daysAround(30, 40)]);
  const lists = life.daysShown([...days].sort());
  checkEachIsShown(
    life,
    tasks,
    new Set(lists.flatMap((list) => list.tasks.map(({ _id }) => `${list.day} ${_id}`))),
  );
  checkSeries(
    life,
    tasks,
    lists.flatMap((list) => list.tasks),
  );
}

function must(holds: boolean, complaint: string, about: unknown): void {
  if (!holds) throw new Error(`${complaint}: ${JSON.stringify(about)}`);
}

const dayOf = ({ dateOnly, time }: Pick<ShownTask | Task, 'dateOnly' | 'time'>): string | null =>
  dateOnly || (time && formatDateToYMD(toDate(time)));

function checkEachIsShown(
  { realm, user }: Life,
  tasks: readonly Task[],
  shownOnDays: ReadonlySet<string>,
): void {
  const all = activeObjects(realm, Task);
  for (const task of tasks) {
    const { categoryId } = task;
    const list = categoryId ? TaskQuery.byCategory(all, categoryId) : TaskQuery.collection(all, user);
    const day = dayOf(task);
    must(day ? shownOnDays.has(`${day} ${task._id}`) : list.items.includes(task), 'in no view', task);
  }
}

/** Every day of a series has one task, stored or virtual, unless the user took it away. */
function checkSeries(life: Life, tasks: readonly Task[], shown: readonly ShownTask[]): void {
  const stored = new Set<string>();
  for (const task of tasks) {
    const occurrence = occurrenceOf(task);
    must(!task.recurringTaskId || !stored.has(occurrence), 'stored twice', task);
    stored.add(occurrence);
  }
  const virtual = new Set<string>();
  for (const row of shown) {
    if (!('isVirtual' in row)) continue;
    const occurrence = occurrenceOf(row);
    must(!stored.has(occurrence), 'stored and virtual', row);
    virtual.add(occurrence);
    const resolved = resolveTask(toTaskRef(row));
    must(resolved?.kind === 'virtual' && resolved.task.time === row.time, 'not found by its reference', row);
  }
  const days = daysAround(30, 40).map(dateFromDateOnly);
  for (const rule of life.rules) {
    const series = readSeries(rule);
    for (const day of days) {
      if (!series?.fallsOn(day)) continue;
      const occurrence = `${rule._id} ${generatedDay(day, series.dayShift)}`;
      const isThere = [stored, virtual, life.removedDays].some((known) => known.has(occurrence));
      const isGone = isMovedAway(life, occurrence) || hasLostFirstTask(life, rule, occurrence);
      must(isThere || isGone, 'no task', occurrence);
    }
  }
}

/** An occurrence that the user has moved beyond the new end of its series goes with the days there, not with its own. */
const isMovedAway = ({ realm, removedTasks }: Life, occurrence: string): boolean =>
  realm
    .objects(Task)
    .items.some(
      (task) =>
        occurrenceOf(task) === occurrence &&
        (generatedDayOf(task) !== dayOf(task) || removedTasks.has(task._id)),
    );

/** On the other device the task was done without a date, or lost its date, before it was known to repeat. */
const hasLostFirstTask = ({ realm }: Life, { _id, startDate }: RecurringTask, occurrence: string): boolean =>
  occurrence === `${_id} ${dayOfMidnight(startDate)}` &&
  realm
    .objects(Task)
    .items.some((task) => !task.time && isGeneratedId(_id, RecurringTask.modelName, task._id, 'series'));

async function checkNotifications({ notifications, notified, tasks }: Life): Promise<void> {
  await ordersDone();
  must(new Set(notified).size === notified.length, 'notified twice', notified);
  const due = tasks.flatMap((task) => {
    const date = ringsAt(task);
    return date ? [`${task._id} ${task.title} ${date.toISOString()}`] : [];
  });
  const scheduled = [...(await notifications.getShown()), ...(await notifications.getPending())].map(
    ({ id, body, timestamp }) => `${id} ${body} ${new Date(timestamp).toISOString()}`,
  );
  // A day that is stored after it has rung needs none.
  const now = new Date().toISOString();
  const missing = due.filter((entry) => !scheduled.includes(entry) && entry.slice(-now.length) > now);
  const wrong = scheduled.filter((entry) => !due.includes(entry));
  must(missing.length + wrong.length === 0, 'notifications', { missing, wrong });
}
