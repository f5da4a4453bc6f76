// Prepares received records for the database, a few at a time: a large page must not keep the user waiting.
import type { ModelEntry } from './downloadReplies.ts';
import { deserializeBySchema } from './deserializeBySchema.ts';
import { findModel } from './SyncedRecord.ts';
import { nextTurn, type SyncRun } from './SyncRun.ts';
import type { WireRecord } from './WireRecord.ts';

const RECORDS_AT_ONCE = 100;

export async function readChanges(
  run: SyncRun,
  { modelName, changes }: Pick<ModelEntry, 'modelName' | 'changes'>,
): Promise<WireRecord[]> {
  const model = changes.length > 0 ? findModel(run.database, modelName) : null;
  const values: WireRecord[] = [];
  for (const record of model ? changes : []) {
    values.push(deserializeBySchema(record, model!));
    if (values.length % RECORDS_AT_ONCE === 0) await nextTurn(run);
  }
  return values;
}
