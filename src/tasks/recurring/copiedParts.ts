// A stored occurrence copies its series, but for what users changed on that day. Each record tells when its parts were changed:
// those of a copy lie before all time, and any edit beats them.
import { isGenerated, quietlyAfter, timesOf } from '#core/records/timesOf.ts';
import { FRAME, partOf } from '#core/schema/recordParts.ts';
import { Task } from '#core/schema/Task.ts';
import { isOpen } from '#tasks/taskStatus.ts';

export const SCHEDULE = partOf(Task.modelName, 'time');
export const POSITION = partOf(Task.modelName, 'sortRank');
/** The same on all days of a series, also on those that are done or past. */
export const SHARED = ['title', 'level', 'tagId', 'categoryId'];

/** Tells of the parts of an occurrence whether nobody has touched them since it was stored. */
export function copiedParts(task: Task): (part: string) => boolean {
  const timeOf = timesOf(task);
  // Those of earlier versions have two equal stamps, and no times of their parts.
  const isOldCopy =
    task.generatedAt !== null &&
    Number(task.updatedAt) === Number(task.createdAt) &&
    Object.keys(task.changeTimes).length === 0;
  return (part) => isOldCopy || isGenerated(timeOf(part));
}

/** An open occurrence that nobody has touched. Its place in the day may have made room for another task. */
export function isCopy(task: Task): boolean {
  const parts = ['whole', ...Object.keys(task.changeTimes)].filter((part) => part !== POSITION);
  return isOpen(task) && parts.every(copiedParts(task));
}

/** For what happens to a whole series: a copied part stays one. */
export const changeWithSeries = (task: Task, change: (task: Task) => void): void =>
  changeQuietly(task, change, copiedParts(task));

/**
 * For what no user does to the day itself: whatever a user does to the same part elsewhere counts more.
 */
export function changeQuietly(
  task: Task,
  change: (task: Task) => void,
  isQuiet: (part: string) => boolean = () => true,
): void {
  const timeBefore = timesOf(task);
  change(task);
  const times = Object.entries(task.changeTimes);
  const isTouched = times.some(([part, time]) => !isQuiet(part) && time > timeBefore(part));
  task.changeTimes = Object.fromEntries(
    times.map(([part, time]) => [
      part,
      isQuiet(part) ? Math.min(time, quietlyAfter(timeBefore(part))) : time,
    ]),
  );
  if (!isTouched) task.updatedAt = new Date(quietlyAfter(timeBefore(FRAME)));
}
