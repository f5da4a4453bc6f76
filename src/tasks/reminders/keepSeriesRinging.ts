// Only stored occurrences ring, and the next ones are stored when one is done. A series that nobody ticks off would fall
// silent after a few days.
import { moveDays } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/activeObjects.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { createNextTask } from '../recurring/recurringEngine.ts';
import { runWrite } from '../runWrite.ts';

/** Stores the occurrences from today on of every series with a reminder. */
export function keepSeriesRinging(realm: Database): void {
  const yesterday = moveDays(new Date(), -1);
  runWrite(() => {
    for (const { task: master } of activeObjects(realm, RecurringTask).items) {
      if (master?.reminderConfig.type) createNextTask(realm, master, yesterday);
    }
  }, realm);
}
