// After each start of the server. It may go on from a backup: then the devices alone still have what has come since that was made.
import * as v from 'valibot';
import { isDeleted, pendingSyncInfo, SyncStatus } from '#core/schema/bookkeeping.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { isReading, knownStart, meetStart } from '#sync/download/syncStates.ts';
import { findModel, recordsOf, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import { giveWay, hasGivenWay } from '#sync/records/giveWay.ts';
import { askServer } from './askServer.ts';
import type { SyncRun } from './SyncRun.ts';

interface StartNews {
  /** As the device has to name it from now on. */
  start: string;
  /** What came later than this, the server has lost. After an ordinary start, nothing did. */
  since: Date;
}

/** Classes of which the server may have lost something. */
const FROM_SERVER = [...UPLOAD_MODEL_LIST, 'ListMember', 'userData'];

export async function catchUp(run: SyncRun, { start, since }: StartNews): Promise<void> {
  const { database } = run;
  const isLost = ({ serverUpdatedAt }: SyncedRecord) => serverUpdatedAt !== null && serverUpdatedAt > since;
  const hasLost = (modelName: string) => recordsOf(database, modelName).some(isLost);
  const members = database.objects(ListMember).items.filter(isLost);
  const lists = database.objects(TaskCategory).items.filter(isLost);
  const openLists = FROM_SERVER.some(hasLost) ? await returnLists(run, members, lists) : null;
  // Another question may have had the same answer.
  if (knownStart(database) === start) return;
  database.write(() => {
    // Those that the server has accepted come back.
    database.delete(members);
    sendAgain(run, since, openLists && new Set(openLists));
    // What the lost log had moved to its end may stand before any position now.
    const mayHaveGaps = openLists !== null || isReading(database);
    meetStart(database, start, mayHaveGaps ? new Date(0) : since);
  });
}

const returned = v.object({ openLists: v.array(v.string()) });

/** Who belongs to a list is for the server to say, which knows its own word again. Gives the lists of the account. */
async function returnLists(
  run: SyncRun,
  members: readonly ListMember[],
  lists: readonly TaskCategory[],
): Promise<readonly string[]> {
  const isHere = ({ categoryId }: ListMember) => run.database.find(TaskCategory, categoryId) !== null;
  const sealed = members.filter(isHere).map(({ userid, categoryId, status, updatedAt, seal }) => {
    return { userid, categoryId, status, updatedAt, seal };
  });
  const deleted = lists.filter(({ docStatus }) => isDeleted(docStatus)).map(({ _id }) => _id);
  const question = { members: sealed.filter(({ seal }) => seal !== null), deleted };
  return v.parse(returned, await askServer(run, 'sync/returnLists', question, '同步失败')).openLists;
}

/**
 * Of what was uploaded lately, the device can't tell whether the server has it: it goes up once more, which changes nothing.
 * `openLists` is null when nothing was lost.
 */
function sendAgain(
  { database, userId }: SyncRun,
  since: Date,
  openLists: ReadonlySet<string | null> | null,
): void {
  for (const modelName of UPLOAD_MODEL_LIST) {
    const isOwned = 'createdBy' in findModel(database, modelName)!.props;
    for (const record of recordsOf(database, modelName)) {
      const { serverUpdatedAt, syncInfo } = record;
      const isKnown = serverUpdatedAt !== null && serverUpdatedAt <= since;
      if (isKnown || hasGivenWay(record) || syncInfo.status !== SyncStatus.SYNCED) continue;
      const isOwn = (isOwned ? database.linkId(record, 'createdBy') : record._id) === userId;
      const list = listOf(record);
      if (isOwn || (list && (openLists?.has(list) ?? true))) record.syncInfo = pendingSyncInfo();
      // Nobody else will say that it has gone with its list.
      else if (list) giveWay(record);
    }
  }
}

function listOf(record: SyncedRecord): string | null {
  if (record instanceof TaskCategory) return record.mainListId ?? record._id;
  return (record as { categoryId?: string | null }).categoryId ?? null;
}
