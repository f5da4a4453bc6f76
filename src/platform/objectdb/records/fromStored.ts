// From the stored form of a value to what reading a property gives.
import type { Prop } from '#platform/objectdb/schema.ts';
import { readObserver } from './readObserver.ts';
import type { Row } from './Row.ts';
import { StoredRecord } from './StoredRecord.ts';

/** One live object for each embedded row, so that it can be compared by identity. */
const liveEmbedded = new WeakMap<Row, StoredRecord>();

export function fromStored(record: StoredRecord, prop: Prop, value: unknown): unknown {
  if (value === null) return null;
  switch (prop.kind) {
    case 'date':
      return new Date(value as number);
    case 'link':
      return followLink(record, prop.target!, value as string);
    case 'embedded':
      return embeddedRecord(record, prop.target!, value as Row);
    case 'list':
      return listFromStored(record, prop.of!, value as readonly unknown[]);
    default:
      return value;
  }
}

/** Kinds whose stored form is what the app reads. */
export function isReadAsStored({ kind, of }: Prop): boolean {
  if (kind === 'list') return isReadAsStored(of!);
  return kind !== 'date' && kind !== 'link' && kind !== 'embedded';
}

function listFromStored(record: StoredRecord, of: Prop, values: readonly unknown[]): readonly unknown[] {
  if (isReadAsStored(of)) return values;
  const items = values.map((value) => fromStored(record, of, value));
  return of.kind === 'link' ? items.filter((item) => item !== null) : items;
}

function followLink(record: StoredRecord, className: string, id: string): StoredRecord | null {
  const targets = record.$records.store.classRecords(className);
  const target = targets.byId.get(id);
  if (target) return target;
  readObserver.current?.read(targets);
  return null;
}

function embeddedRecord(record: StoredRecord, className: string, row: Row): StoredRecord {
  let live = liveEmbedded.get(row);
  if (!live) {
    live = record.$records.store.classRecords(className).newRecord(row, 0, record.$owner ?? record);
    liveEmbedded.set(row, live);
  }
  return live;
}
