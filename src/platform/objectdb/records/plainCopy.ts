// Plain copies of records, kept until something in them changes: lists compare them by identity.
import type { Prop } from '#platform/objectdb/schema.ts';
import type { ClassRecords } from './ClassRecords.ts';
import { readObserver } from './readObserver.ts';
import type { Row } from './RowShape.ts';
import type { StoredRecord } from './StoredRecord.ts';

export function plainCopy(record: StoredRecord): Readonly<Row> {
  readObserver.current?.read(record.$owner ?? record);
  const { $records: records, $plain: known } = record;
  if (known && record.$plainVersion === record.$version && hasSameLinks(record, known)) return known;
  const copy = Object.freeze(plainRow(records, record.$row));
  // An embedded object has no version of its own.
  if (!records.shape.hasNestedLinks && record.$owner === null) {
    record.$plain = copy;
    record.$plainVersion = record.$version;
  }
  return copy;
}

function hasSameLinks({ $records: records, $row: row }: StoredRecord, copy: Readonly<Row>): boolean {
  return records.shape.links.every(([name, prop]) => copy[name] === plainValue(records, prop, row[name]));
}

function plainRow(records: ClassRecords, row: Row): Row {
  const copy: Row = {};
  for (const [name, prop] of records.shape.properties) copy[name] = plainValue(records, prop, row[name]);
  return copy;
}

function plainValue(records: ClassRecords, prop: Prop, value: unknown): unknown {
  if (value === null) return null;
  switch (prop.kind) {
    case 'date':
      return new Date(value as number).toISOString();
    case 'link':
      return plainTarget(records.store.classRecords(prop.target!), value as string);
    case 'embedded':
      return plainRow(records.store.classRecords(prop.target!), value as Row);
    case 'list':
      return plainList(records, prop.of!, value as readonly unknown[]);
    case 'dictionary':
      return plainDictionary(value as Readonly<Row>);
    default:
      return value;
  }
}

function plainTarget(targets: ClassRecords, id: string): Readonly<Row> | null {
  const target = targets.byId.get(id);
  if (target) return plainCopy(target);
  readObserver.current?.read(targets);
  return null;
}

function plainList(records: ClassRecords, of: Prop, values: readonly unknown[]): unknown[] {
  const items = values.map((value) => plainValue(records, of, value));
  return of.kind === 'link' ? items.filter((item) => item !== null) : items;
}

function plainDictionary(entries: Readonly<Row>): Row {
  return Object.fromEntries(
    Object.entries(entries).map(([name, entry]) => [
      name,
      entry instanceof Date ? entry.toISOString() : entry,
    ]),
  );
}
