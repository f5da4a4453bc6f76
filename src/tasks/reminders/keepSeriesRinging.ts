// Only stored occurrences ring, and the next ones are stored when one is done. A series that nobody ticks off would fall
// silent after a few days.
import { moveDays } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { ReminderConfig } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { createNextTask } from '#tasks/recurring/recurringEngine.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { ReminderType } from './reminderRules.ts';

/** Stores the occurrences that ring from today on. */
export function keepSeriesRinging(realm: Database): void {
  runWrite(() => {
    for (const { task: master } of activeObjects(realm, RecurringTask).items) {
      if (!master?.reminderConfig.type) continue;
      const yesterday = moveDays(new Date(), -1);
      createNextTask(realm, master, moveDays(yesterday, daysBefore(master.reminderConfig)));
    }
  }, realm);
}

const daysBefore = ({ type, data }: ReminderConfig): number =>
  type === ReminderType.DaysBefore ? Number(data ?? 0) : 0;
