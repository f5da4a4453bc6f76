// The server holds the winner of everything that was written.
import { DOC_STATUS, isDeleted } from '#core/schema/bookkeeping.ts';
import type { RecordStore } from '../storage/RecordStore.ts';
import { type History, markOf, type Version, WRITTEN_CLASSES } from './History.ts';

export function checkServer(history: History, records: RecordStore): void {
  const isDeletedList = (id: string | null): boolean =>
    id !== null && isDeleted(records.get('TaskCategory', id)?.docStatus as number | null | undefined);
  for (const [key, versions] of history.records) {
    const [modelName, id] = key.split(' ') as [string, string];
    const valid = [...versions.values()].filter(({ isVoid }) => !isVoid);
    if (valid.length === 0) continue;
    const found = records.find(modelName, id);
    if (!found) throw new Error(`${key} never reached the server`);
    const { record: stored, place } = found;
    // A deletion of the list may beat what its members had not sent by then.
    if (isDeletedList(id) || isDeletedList(place.list)) continue;

    const kept = versions.get(markOf(modelName, stored));
    const winners = winnersOf(valid);
    if (!kept || !winners.includes(kept)) {
      throw new Error(
        `the server has ${kept?.mark} of ${key}, not ${winners.map(({ mark }) => mark).join()}`,
      );
    }
    const beaten = valid.find(({ parent }) => parent === kept);
    if (beaten && kept.docStatus !== DOC_STATUS.HARD_DELETE) {
      throw new Error(`${beaten.mark} of ${key} lost against ${kept.mark}, which it was made on`);
    }
    const { link } = WRITTEN_CLASSES.find(({ model }) => model.modelName === modelName)!;
    const [first] = versions.values();
    if (stored[link] !== first!.link) throw new Error(`the ${link} of ${key} is lost`);
  }
}

/** Hard deletions beat everything, then the latest change. */
function winnersOf(versions: readonly Version[]): readonly Version[] {
  const hard = versions.filter(({ docStatus }) => docStatus === DOC_STATUS.HARD_DELETE);
  const latest = Math.max(...versions.map(({ updatedAt }) => updatedAt));
  return hard.length > 0 ? hard : versions.filter(({ updatedAt }) => updatedAt === latest);
}
