// The journal of a week, in the user's records and live for components.
import { activeObjects } from '#core/records/recordLayer.ts';
import { findWeekJournal, journalWindow } from '#core/records/weekJournal.ts';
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

/** `firstDay` is "YYYY-MM-DD". null while the user has none for that week. */
export const queryWeekJournal = (records: Records, firstDay: string): Note | null =>
  findWeekJournal(journalsAround(records, firstDay), firstDay);

export function useWeekJournal(firstDay: string): Note | null {
  const records = { realm: useDatabase(), user: useUser() };
  return findWeekJournal(useResults(journalsAround(records, firstDay)), firstDay);
}

/** Only changes to these can change the answer. */
const journalsAround = ({ realm, user }: Records, firstDay: string): Results<Note> =>
  activeObjects(realm, Note).filtered(
    'createdBy == $0 AND startDateString >= $1 AND startDateString <= $2',
    user,
    ...journalWindow(firstDay),
  );
