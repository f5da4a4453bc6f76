// How far one class, or one shared list, was downloaded. Never uploaded.
import { model } from '#platform/objectdb/model.ts';
import { date, int, opt, text } from '#platform/objectdb/schema.ts';

export class SyncState extends model('SyncState', {
  _id: text,
  modelName: text,
  lastSyncTime: opt(date),
  lastId: opt(text),
  syncStatus: opt(text),
  lastSuccessfulSync: opt(date),
  errorCount: opt(int),
  lastError: opt(text),
  lastSyncTimeTask: opt(date),
  listId: opt(text),
  listFilterString: opt(text),
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    SyncState: SyncState;
  }
}
