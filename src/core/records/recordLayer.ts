// The functions through which the app writes and finds records. They stamp what sync needs; the caller opens the
// write transaction.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { DOC_STATUS, isDeleted, pendingSyncInfo, PRESENT } from '#core/schema/bookkeeping.ts';
import { currentOwner, type RecordOwner } from '#core/shared/SharedCommon.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import type { AnyModel, Input, InputOf, Instance } from '#platform/objectdb/schema.ts';
import { changeTimesAfter } from './mergeVersions.ts';
import { madeFromAfter } from './textVersions.ts';

type Stamp = 'createdBy' | 'createdAt' | 'updatedAt';

/** What a caller gives for a new record: the stamps may be left out. */
export type NewRecord<M> = { _id: string } & Omit<Input<M>, Stamp> &
  Partial<Pick<Input<M>, Stamp & keyof Input<M>>>;

/** null clears a property; a key without a value is skipped. */
export type Changes<R> = R extends { readonly $props?: infer P } ? Partial<InputOf<NonNullable<P>>> : never;

interface Stamped {
  docStatus?: number | null;
  updatedAt?: Date | null;
}

/** Creates the record, or takes over the one that has its key. */
export function createModel<M extends AnyModel>(
  modelClass: M,
  data: NewRecord<M>,
  owner: RecordOwner = currentOwner(),
): Instance<M> {
  const now = new Date();
  const existing: Stamped | null = owner.realm.find(modelClass, data._id);
  const values = {
    createdBy: owner.user,
    createdAt: now,
    updatedAt: laterThan(existing?.updatedAt, now),
    ...data,
    docStatus: DOC_STATUS.NORMAL,
    softDeletedAt: null,
    changeTimes: {},
    madeFrom: {},
    syncInfo: pendingSyncInfo(),
    serverUpdatedAt: null,
  };
  return owner.realm.create(modelClass, values as unknown as Input<M>, 'modified');
}

export function updateModel<R extends LiveRecord>(record: R, changes: Changes<R>): R {
  const target = record as unknown as Record<string, unknown> & Stamped;
  // Taken before the changes, which may carry the stamp of an older copy.
  const updatedAt = laterThan(target.updatedAt, new Date());
  const before = record.toPlain();
  const skipped: string[] = [];
  for (const [key, value] of Object.entries(changes)) {
    if (value === undefined) skipped.push(key);
    else target[key] = value;
  }
  if (skipped.length > 0)
    AppLogger.warn(`updateModel: ${skipped.join(', ')} 没有值，已跳过；清空字段请用 null`);
  const { modelName } = record.constructor as AnyModel;
  const after = record.toPlain();
  target.changeTimes = changeTimesAfter(modelName, before, after, updatedAt);
  target.madeFrom = madeFromAfter(modelName, before, after);
  target.updatedAt = updatedAt;
  target.syncInfo = pendingSyncInfo();
  return record;
}

/** Marks the record as deleted, so that its deletion is synchronised. */
export const deleteModel = (record: LiveRecord | null | undefined): void =>
  markDeleted(record, DOC_STATUS.SOFT_DELETE);

/** Leaves a tombstone that no other copy can undo. */
export const hardDeleteModel = (record: LiveRecord | null | undefined): void =>
  markDeleted(record, DOC_STATUS.HARD_DELETE);

/** The record with that key; null when there is none or it is deleted. */
export function queryModel<M extends AnyModel>(
  modelClass: M,
  primaryKey: string,
  { realm }: Pick<RecordOwner, 'realm'> = currentOwner(),
): Instance<M> | null {
  const record: (Instance<M> & Stamped) | null = realm.find(modelClass, primaryKey);
  return record === null || isDeleted(record.docStatus) ? null : record;
}

/** All records of a class that are not deleted: where every list of the app starts. */
export const activeObjects = <M extends AnyModel>(database: Database, modelClass: M): Results<Instance<M>> =>
  database.objects(modelClass).filtered(PRESENT);

function markDeleted(record: LiveRecord | null | undefined, docStatus: number): void {
  if (!record) return;
  updateModel(record, { docStatus, softDeletedAt: new Date() } as Changes<LiveRecord>);
}

/** An edit must beat the version that it was made on, also when this device's clock is slow. */
function laterThan(previous: Date | null | undefined, now: Date): Date {
  return previous && previous >= now ? new Date(previous.getTime() + 1) : now;
}
