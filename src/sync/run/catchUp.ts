// After each start of the server. It may go on from a backup: then the devices alone still have what has come since that was made.
import * as v from 'valibot';
import { isDeleted, pendingSyncInfo, SyncStatus } from '#core/schema/bookkeeping.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { UPLOAD_MODEL_LIST } from '#core/schema/schema.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { isReading, knownStart, meetStart } from '#sync/download/knownServer.ts';
import { recordsOf, type SyncedRecord } from '#sync/records/SyncedRecord.ts';
import { hasGivenWay, isOwn, settleInLostList } from '#sync/records/giveWay.ts';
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

const isLaterThan =
  (since: Date) =>
  ({ serverUpdatedAt }: SyncedRecord): boolean =>
    serverUpdatedAt !== null && serverUpdatedAt > since;

export async function catchUp(run: SyncRun, news: StartNews): Promise<void> {
  const isLost = isLaterThan(news.since);
  const hasLost = FROM_SERVER.some((modelName) => recordsOf(run.database, modelName).some(isLost));
  if (hasLost) await goOnFromBackup(run, news);
  else goOnAsBefore(run, news);
}

function goOnAsBefore(run: SyncRun, { start, since }: StartNews): void {
  const { database } = run;
  // Another question may have had the same answer.
  if (knownStart(database) === start) return;
  database.write(() => {
    for (const record of uncertainRecords(run, since)) {
      if (isOwn(run, record) || listOf(record)) record.syncInfo = pendingSyncInfo();
    }
    meetStart(database, start, isReading(database) ? new Date(0) : since);
  });
}

async function goOnFromBackup(run: SyncRun, { start, since }: StartNews): Promise<void> {
  const { database } = run;
  const members = database.objects(ListMember).items.filter(isLaterThan(since));
  const lists = database.objects(TaskCategory).items.filter(isLaterThan(since));
  const openLists = new Set(await returnLists(run, members, lists));
  if (knownStart(database) === start) return;
  database.write(() => {
    // Those that the server has accepted come back.
    database.delete(members);
    for (const record of uncertainRecords(run, since)) {
      const list = listOf(record);
      // Nobody else will say that it has gone with its list.
      if (list && !openLists.has(list)) settleInLostList(run, record);
      else if (list || isOwn(run, record)) record.syncInfo = pendingSyncInfo();
    }
    // What the lost log had moved to its end may stand before any position now.
    meetStart(database, start, new Date(0));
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

/** Of what was uploaded lately, the device can't tell whether the server has it: it goes up once more, which changes nothing. */
function uncertainRecords({ database }: SyncRun, since: Date): SyncedRecord[] {
  const isUncertain = (record: SyncedRecord) => {
    const { serverUpdatedAt, syncInfo } = record;
    const isKnown = serverUpdatedAt !== null && serverUpdatedAt <= since;
    return !isKnown && !hasGivenWay(record) && syncInfo.status === SyncStatus.SYNCED;
  };
  return UPLOAD_MODEL_LIST.flatMap((modelName) => recordsOf(database, modelName).filter(isUncertain));
}

function listOf(record: SyncedRecord): string | null {
  if (record instanceof TaskCategory) return record.mainListId ?? record._id;
  return (record as { categoryId?: string | null }).categoryId ?? null;
}
