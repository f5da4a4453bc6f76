// Writing and finding anniversaries. The caller of the first three opens the write transaction.
import { isSameDay } from '#core/dates/day.ts';
import {
  type Changes,
  createModel,
  deleteModel,
  type NewRecord,
  queryModel,
  updateModel,
} from '#core/records/recordLayer.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskService } from '#tasks/TaskService.ts';

export const createAnniversaryDoc = (data: NewRecord<typeof Anniversary>): Anniversary =>
  createModel(Anniversary, data);

export const updateAnniversaryDoc = (anniversary: Anniversary, changes: Changes<Anniversary>): Anniversary =>
  updateModel(anniversary, changes);

const deleteAnniversaryDoc = (anniversary: Anniversary): void => deleteModel(anniversary);

export const queryAnniversaryDoc = (idHex: string): Anniversary | null => queryModel(Anniversary, idHex);

/** What the user decides about an anniversary. */
export interface AnniversaryFields {
  title: string;
  date: Date;
  isLunar: boolean;
  repeat: number;
}

/**
 * Keeps what was changed, and nothing else: another device may have changed the rest. Without an id the anniversary is a new
 * one. False when it has been deleted meanwhile.
 */
export function saveAnniversary(
  database: Database,
  idHex: string | undefined,
  choices: Partial<AnniversaryFields>,
): boolean {
  const changed = choices.date ? { ...choices, date: sameDayAbroad(choices.date) } : choices;
  if (idHex === undefined) {
    const untouched = { title: '', date: new Date(), isLunar: false, repeat: 0, reminderConfig: {} };
    database.write(() => createAnniversaryDoc({ _id: newObjectId(), ...untouched, ...changed }));
    return true;
  }
  const anniversary = queryAnniversaryDoc(idHex);
  if (!anniversary) return false;
  if (Object.keys(changed).length > 0) database.write(() => updateAnniversaryDoc(anniversary, changed));
  return true;
}

/** At this hour of UTC, all zones from -11 to +12 hours have the same day. */
const SAME_DAY_HOUR = 11;

/** Only the day counts, and it is read in the zone where the user is: a birthday stays where it is on a journey. */
function sameDayAbroad(date: Date): Date {
  const instant = new Date(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), SAME_DAY_HOUR));
  return isSameDay(instant, date) ? instant : date;
}

/** With the link of the task that was made for it. Does nothing when it is gone already. */
export function deleteAnniversary(database: Database, { _id }: { readonly _id: string }): void {
  const anniversary = queryAnniversaryDoc(_id);
  if (!anniversary) return;
  database.write(() => {
    if (anniversary.taskid) TaskService.unlinkAnniversary({ id: anniversary.taskid });
    deleteAnniversaryDoc(anniversary);
  });
}
