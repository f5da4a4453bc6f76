// The journals of a week, in the user's records and live for components.
import { activeObjects } from '#core/records/recordLayer.ts';
import { findWeekJournals, journalWindow } from '#core/records/weekJournal.ts';
import { Note } from '#core/schema/Note.ts';
import type { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';

interface Records {
  realm: Database;
  user: User;
}

/** `firstDay` is "YYYY-MM-DD". The first one counts. */
export const queryWeekJournals = (records: Records, firstDay: string): Note[] =>
  findWeekJournals(journalsAround(records, firstDay), firstDay);

export function useWeekJournals(firstDay: string): Note[] {
  const records = { realm: useDatabase(), user: useUser() };
  return findWeekJournals(useResults(journalsAround(records, firstDay)), firstDay);
}

/** Only changes to these can change the answer. */
const journalsAround = ({ realm, user }: Records, firstDay: string): Results<Note> =>
  activeObjects(realm, Note).filtered(
    'createdBy == $0 AND startDateString >= $1 AND startDateString <= $2',
    user,
    ...journalWindow(firstDay),
  );
