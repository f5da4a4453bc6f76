// A device holds what its account may see, as the server has it, and nothing else.
import { isDeleted, SyncStatus } from '#core/schema/bookkeeping.ts';
import { Tag } from '#core/schema/Tag.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { findRecord, recordsOf } from '#sync/SyncedRecord.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import { type AnyRecord, markOf, WRITTEN_CLASSES } from './History.ts';

/** `where` goes into the messages. */
export function checkDatabase(
  where: string,
  database: Database,
  userId: ObjectId,
  records: RecordStore,
): void {
  for (const { model, link } of WRITTEN_CLASSES) {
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
      const [here, there] = [stored as unknown as AnyRecord, record].map((each) => markOf(modelName, each));
      if (here !== there) fail(id, `is ${here}, not ${there}`);
      const subLists = [stored as unknown as AnyRecord, record].map(({ subCategoryId }) => subCategoryId);
      if (subLists[0] !== subLists[1]) fail(id, 'is in another sub-list');
      if (database.linkId(stored, link) !== record[link]) fail(id, `has lost its ${link}`);
    }
  }
}

function visibleRecords(records: RecordStore, userId: ObjectId, modelName: string): WireRecord[] {
  const isOutsideLists = (record: WireRecord) => records.placeOf(modelName, record).list === null;
  const inLists = records.listsOf(userId).flatMap((list) => records.inList(list, modelName));
  return [...records.list(userId, modelName).filter(isOutsideLists), ...inLists];
}
