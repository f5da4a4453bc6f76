// Records of any synchronised class, found by the name that the class has on the wire.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import type { ChangeTimes, MadeFrom, SyncInfo } from '#core/schema/bookkeeping.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { AnyModel, ObjectId } from '#platform/objectdb/schema.ts';

export type SyncedRecord = LiveRecord & {
  readonly _id: ObjectId;
  createdAt?: Date | number | null;
  updatedAt: Date | null;
  serverUpdatedAt: Date | null;
  docStatus: number | null;
  changeTimes: ChangeTimes;
  madeFrom: MadeFrom;
  syncInfo: SyncInfo;
};

/** null, after a line in the log, for a name that this version doesn't know. */
export function findModel(database: Database, modelName: string): AnyModel | null {
  const found = database.schema.find((model) => model.modelName === modelName);
  if (!found) SyncLogger.error(`【DATA_PROCESSOR】未找到模型 ${modelName} 的 schema`);
  return found ?? null;
}

export function recordsOf(database: Database, modelName: string): readonly SyncedRecord[] {
  const model = findModel(database, modelName);
  return model ? (database.objects(model).items as readonly SyncedRecord[]) : [];
}

export const recordsWhere = (
  database: Database,
  model: AnyModel,
  query: string,
  ...args: unknown[]
): readonly SyncedRecord[] =>
  database.objects(model).filtered(query, ...args).items as readonly SyncedRecord[];

export const findRecord = (database: Database, model: AnyModel, id: string): SyncedRecord | null =>
  database.find(model, id) as SyncedRecord | null;
