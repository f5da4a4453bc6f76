// What the server and the devices must hold once everything has settled.
import { idOfOwn } from '#core/records/hashedId.ts';
import { isGenerated } from '#core/records/timesOf.ts';
import { isDeleted, SyncStatus } from '#core/schema/bookkeeping.ts';
import { Tag } from '#core/schema/Tag.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { findRecord, recordsOf } from '#sync/records/SyncedRecord.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import { type AnyRecord, type History, type Version, WRITTEN_TEXTS } from './History.ts';

/** The server holds the winner of everything that was written. */
export function checkServer(history: History, records: RecordStore): void {
  const isDeletedList = (id: string | null): boolean =>
    id !== null && isDeleted(records.get('TaskCategory', id)?.docStatus as number | null | undefined);
  const tasks = records.listAll('TaskV1');
  const isElsewhere = (text: string, id: string) =>
    tasks.some(({ _id, title, detail }) => _id !== id && [title, detail].includes(text));
  for (const [key, versions] of history.texts) {
    const [modelName, mark, id] = key.split(' ') as [string, string, string];
    const valid = [...versions.values()].filter(({ isVoid }) => !isVoid);
    if (valid.length === 0 || history.leftOut.has(id)) continue;
    const found = records.find(modelName, id);
    if (!found) {
      if (valid.every(({ isCopied, list }) => isCopied || isDeletedList(list))) continue;
      throw new Error(`${key} never reached the server`);
    }
    const { record: stored, place } = found;
    // A deletion of the list may beat what its members had not sent by then.
    if (isDeletedList(id) || isDeletedList(place.list)) continue;

    const kept = versions.get(stored[mark] as string);
    const winners = winnersOf(valid);
    // A day that was taken out of its series may make way for the series' own, and stands under another id then.
    const isDay = Boolean(stored.generatedDateOnly);
    if ((isDay || history.hasLostData) && winners.some(({ mark }) => isElsewhere(mark, id))) continue;
    // After a loss, the record may stand again where it was before it came into a list that is deleted by now.
    if (history.hasLostData && isDeletedList(lastListOf(history, modelName, id))) continue;
    if (!kept || !winners.includes(kept)) {
      throw new Error(
        `the server has ${kept?.mark} of ${key}, not ${winners.map(({ mark }) => mark).join()}`,
      );
    }
    // An untouched day may follow its series back.
    const beaten = valid.find(({ parent, isCopied }) => parent === kept && !isCopied);
    if (beaten && !kept.isHardDeleted) {
      throw new Error(`${beaten.mark} of ${key} lost against ${kept.mark}, which it was made on`);
    }
    const { link } = WRITTEN_TEXTS.find(({ model }) => model.modelName === modelName)!;
    const [first] = versions.values();
    // What its maker didn't bring back in time belongs to the member who did.
    const isFixed = link !== 'createdBy' || !history.hasLostData;
    if (isFixed && first!.link !== undefined && stored[link] !== first!.link)
      throw new Error(`the ${link} of ${key} is lost`);
  }
}

/** In which the record was last written on. */
function lastListOf({ texts }: History, modelName: string, id: string): string | null {
  const marks = WRITTEN_TEXTS.filter(({ model }) => model.modelName === modelName).map(({ mark }) => mark);
  const versions = marks.flatMap((mark) => [...(texts.get(`${modelName} ${mark} ${id}`)?.values() ?? [])]);
  return winnersOf(versions)[0]!.list;
}

/** Every word that somebody has added to a description, and nobody has deleted, stands there once. */
export function checkDetails(
  { words, texts, leftOut, hasLostData }: History,
  records: RecordStore,
  accounts: readonly ObjectId[],
): void {
  const present = new Map<string, string[]>();
  // Those of a deleted list went with it.
  for (const { _id, detail } of records.listAll('TaskV1')) {
    const said = ((detail ?? '') as string).split(/[、\n]/u);
    present.set(_id, said);
    if (new Set(said).size < said.length) throw new Error(`${_id} says ${String(detail)}`);
  }
  // Nobody knows any more what the texts were made from that several devices give back: the latest wins.
  if (hasLostData) return;
  for (const [word, { taskId, isDeleted }] of words) {
    // Or what an account has kept of it.
    const ids = [taskId, ...accounts.map((account) => idOfOwn(taskId, account))];
    const titles = ids.flatMap((id) => [...(texts.get(`TaskV1 title ${id}`)?.values() ?? [])]);
    const isGone = leftOut.has(taskId) || titles.some((title) => title.isDeleted);
    if (!isDeleted && !isGone && !ids.some((id) => present.get(id)?.includes(word)))
      throw new Error(`the word ${word} of ${taskId} is nowhere`);
  }
}

/** What a user wrote last is somewhere, also when the list in which they did has gone meanwhile. */
export function checkWords(history: History, records: RecordStore, accounts: readonly ObjectId[]): void {
  const present = records.listAll('TaskV1').filter(({ docStatus }) => !isDeleted(docStatus as number | null));
  const words = new Set(present.flatMap(({ title, detail }) => [title, detail]));
  // There the user may have written something else since.
  const isKept = (id: string) =>
    accounts.some((account) => records.find('TaskV1', idOfOwn(id, account)) !== null);
  for (const [key, versions] of history.texts) {
    const [modelName, mark, id] = key.split(' ') as [string, string, string];
    const latest = winnersOf([...versions.values()]);
    const titles = [...(history.texts.get(`TaskV1 title ${id}`)?.values() ?? [])];
    const isAnswered = latest.some(
      (text) =>
        text.isAccepted ||
        text.isCopied ||
        words.has(text.mark) ||
        titles.some((title) => title.isDeleted && title.updatedAt >= text.updatedAt),
    );
    const isGone = history.leftOut.has(id) || titles.some(({ isHardDeleted }) => isHardDeleted);
    if (modelName === 'TaskV1' && latest.length > 0 && !isAnswered && !isGone && !isKept(id))
      throw new Error(`the ${mark} ${latest[0]!.mark} of ${id} is nowhere`);
  }
}

/** Hard deletions beat everything, then the latest change. */
function winnersOf(versions: readonly Version[]): readonly Version[] {
  const hard = versions.filter(({ isHardDeleted }) => isHardDeleted);
  const latest = Math.max(...versions.map(({ updatedAt }) => updatedAt));
  return hard.length > 0 ? hard : versions.filter(({ updatedAt }) => updatedAt === latest);
}

/** A device holds what its account may see, as the server has it, and nothing else. `where` goes into the messages. */
export function checkDatabase(
  where: string,
  database: Database,
  userId: ObjectId,
  records: RecordStore,
): void {
  for (const { model, mark, link } of WRITTEN_TEXTS) {
    const { modelName } = model;
    const fail = (id: string, fault: string): never => {
      throw new Error(`${where}, account ${userId}: ${modelName} ${id} ${fault}`);
    };

    const expected = new Map(
      visibleRecords(records, userId, modelName).map((record) => [record._id, record]),
    );
    for (const { _id, docStatus, syncInfo } of recordsOf(database, modelName)) {
      if (syncInfo.status !== SyncStatus.SYNCED) fail(_id, 'is still pending');
      // A tag stays with those who once shared a task that carried it.
      if (!expected.has(_id) && model !== Tag && !isDeleted(docStatus)) fail(_id, 'is not for this account');
    }

    for (const [id, record] of expected) {
      const stored = findRecord(database, model, id) ?? fail(id, 'is missing');
      // Taken out of its series, lost by the server, and then stored anew by a device that knew nothing of it.
      if (isUntouched(record) && isDeleted(stored.docStatus)) continue;
      const [here, there] = [stored as unknown as AnyRecord, record].map((each) => each[mark] as string);
      if (here !== there) fail(id, `is ${here}, not ${there}`);
      const details = [stored as unknown as AnyRecord, record].map(({ detail }) => detail);
      if (details[0] !== details[1]) fail(id, `says ${details.join(', not ')}`);
      const subLists = [stored as unknown as AnyRecord, record].map(({ subCategoryId }) => subCategoryId);
      if (subLists[0] !== subLists[1]) fail(id, 'is in another sub-list');
      if (database.linkId(stored, link) !== record[link]) fail(id, `has lost its ${link}`);
    }
  }
}

const isUntouched = ({ updatedAt }: WireRecord): boolean =>
  isGenerated(new Date(updatedAt as string).getTime());

function visibleRecords(records: RecordStore, userId: ObjectId, modelName: string): WireRecord[] {
  const isOutsideLists = (record: WireRecord) => records.placeOf(modelName, record).list === null;
  const inLists = records.listsOf(userId).flatMap((list) => records.inList(list, modelName));
  return [...records.list(userId, modelName).filter(isOutsideLists), ...inLists];
}
