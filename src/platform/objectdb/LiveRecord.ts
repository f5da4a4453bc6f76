// The base of all records, as the app sees it.
import { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';

/**
 * A record as it is now: reading a property reads the database, assigning one writes it.
 * To copy a record use `toPlain()`; a spread copies nothing.
 */
export interface LiveRecord {
  /** False once the record was removed or the database was closed. */
  isValid(): boolean;
  /**
   * A plain copy: ids as text, dates as ISO text, links and embedded objects nested.
   * The same frozen object until the record or a linked one changes, so that it can be compared by identity.
   */
  toPlain(): Readonly<Record<string, unknown>>;
  toJSON(): Readonly<Record<string, unknown>>;
}

export const LiveRecord: abstract new (...internal: never[]) => LiveRecord = StoredRecord;
