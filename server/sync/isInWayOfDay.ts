// The id of a series' day follows from the series and the day, so that all devices store the same record. Who has left the
// list of a series can still work the ids out, and store records of their own under them.
import { isGeneratedId } from '#core/records/hashedId.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { markName } from '#core/series/generatedDay.ts';
import { scopeOf } from '../storage/placeOf.ts';
import type { RecordStore, StoredRecord } from '../storage/RecordStore.ts';
import type { Properties } from './readRecord.ts';

/** Whether `stored` keeps a day that the account has sent from its own series, with which it has nothing to do. */
export function isInWayOfDay(
  records: RecordStore,
  modelName: string,
  { place }: StoredRecord,
  sent: Properties,
  account: string,
): boolean {
  const [id, ruleId, day] = [sent._id, sent.recurringTaskId, sent.generatedDateOnly] as [
    string,
    string,
    string,
  ];
  // A deleted day needs no place.
  if (isDeleted(sent.docStatus as number | null)) return false;
  const series = ruleId && day ? records.find('RecurringTaskV1', ruleId)?.place : null;
  if (!series) return false;
  const belongs = (person: string) =>
    series.list ? records.listsOf(person).includes(series.list) : series.owner === person;
  // Those who belong to the series may have taken the day out of it, also before it was ever sent.
  const holders = place.list
    ? records.inList(place.list, 'ListMember').map(({ userid }) => userid as string)
    : [place.owner];
  const isTakenOut = holders.some(belongs) || records.changes.has(scopeOf(series), modelName, id);
  // Earlier versions name all marks after the day alone.
  const names = [day, markName(sent.type as string, day)];
  return belongs(account) && !isTakenOut && names.some((name) => isGeneratedId(id, modelName, ruleId, name));
}
