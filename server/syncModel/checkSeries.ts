// What a device must hold of each series once everything has settled: what nobody has touched on a day is as the series has it.
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { readSeries } from '#core/series/readSeries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { copiedParts, isCopy, SCHEDULE } from '#tasks/recurring/copiedParts.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';

/** `where` goes into the messages. */
export function checkSeries(where: string, database: Database): void {
  for (const task of activeObjects(database, Task).filtered('generatedAt != null')) {
    const rule = database.find(RecurringTask, task.recurringTaskId!);
    if (!rule) continue;
    const fail = (fault: string): never => {
      throw new Error(`${where}: ${task._id}, a day of the series ${rule._id}, ${fault}`);
    };
    const series = readSeries(rule);
    const isCopied = copiedParts(task);
    if (series && isCopied('title') && task.title !== series.master.title) fail('has an old title');
    if (!series && isCopy(task)) fail('has outlived it');
    if (!series && isCopied(SCHEDULE) && ringsAt(task)) fail('rings, though it is gone');
  }
}
