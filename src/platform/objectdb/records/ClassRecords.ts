// All records of one class with their indexes and their change log.
import { fits, type KeyFilter } from '#platform/objectdb/query/indexPlan.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { FilteredSet } from '#platform/objectdb/sets/FilteredSet.ts';
import type { Table } from '#platform/objectdb/Storage.ts';
import { ChangeLog } from './ChangeLog.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { JoinedTexts } from './JoinedTexts.ts';
import { PropertyIndex } from './PropertyIndex.ts';
import type { RecordStore } from './RecordStore.ts';
import { type Row, RowShape } from './RowShape.ts';
import { SavedTable } from './SavedTable.ts';
import type { StoredRecord } from './StoredRecord.ts';
import { toStored } from './toStored.ts';

type RecordConstructor = new (
  records: ClassRecords,
  row: Row | null,
  ordinal: number,
  owner: StoredRecord | null,
) => StoredRecord;

export class ClassRecords {
  readonly store: RecordStore;
  readonly name: string;
  readonly model: AnyModel;
  readonly shape: RowShape;
  readonly byId = new Map<string, StoredRecord>();
  readonly log = new ChangeLog();
  readonly all: FilteredSet;
  /** Belongs to whoever observes reads: links that wait for a record of this class. */
  $atom: unknown = undefined;
  /** Made when a query first asks for them: an opening app needs few. */
  readonly #indexes = new Map<string, PropertyIndex>();
  readonly #texts = new Map<string, JoinedTexts>();

  constructor(store: RecordStore, model: AnyModel) {
    this.store = store;
    this.name = model.modelName;
    this.model = model;
    this.shape = new RowShape(model, (className) => store.classRecords(className).shape);
    this.all = new FilteredSet(this);
  }

  newRecord(row: Row | null, ordinal: number, owner: StoredRecord | null = null): StoredRecord {
    const Model = this.model as unknown as RecordConstructor;
    return new Model(this, row, ordinal, owner);
  }

  /** Puts records from storage in their place, all or none; no change that anybody hears of. */
  load(table: Table): void {
    const saved = new SavedTable(this.shape, table);
    const ids = table.ordinals.map((_, place) => saved.valueAt(place, '_id'));
    if (!ids.every((id) => typeof id === 'string')) throw new TypeError('a record has no key');
    table.ordinals.forEach((ordinal, place) => {
      const record = this.newRecord(null, ordinal);
      record.$table = saved;
      record.$place = place;
      this.#enter(record, ids[place]!);
    });
  }

  create(data: Readonly<Row>): StoredRecord {
    const record = this.newRecord(this.shape.newRow(data), this.store.nextOrdinal());
    this.#add(record);
    this.store.openTransaction().onRollback(() => this.#remove(record));
    return record;
  }

  /** Writes what differs. */
  update(record: StoredRecord, data: Readonly<Row>): void {
    for (const [name, prop] of this.shape.properties) {
      const value = data[name];
      if (value !== undefined) this.put(record, name, toStored(this.shape, name, prop, value));
    }
  }

  /** What assigning a property of a live record or embedded object does. */
  assign(record: StoredRecord, name: string, value: unknown): void {
    this.store.openTransaction();
    if (!record.isValid()) throw new Error(`${this.name}: the record was removed`);
    const stored = toStored(this.shape, name, this.model.props[name]!, value);
    if (name === '_id' && stored !== record.$get('_id')) throw new Error(`${this.name}: a key cannot change`);
    this.put(record, name, stored);
  }

  put(record: StoredRecord, name: string, value: unknown): void {
    const previous = record.$row[name];
    if (deepEqual(previous, value)) return;
    this.#replace(record, name, value);
    this.store.openTransaction().onRollback(() => this.#replace(record, name, previous));
  }

  delete(record: StoredRecord): void {
    const transaction = this.store.openTransaction();
    this.#remove(record);
    transaction.removed.add(record);
    transaction.onRollback(() => this.#add(record));
  }

  isIndexed(name: string): boolean {
    return name === '_id' || this.model.props[name]!.indexed === true;
  }

  /** Groups of records that can have the wanted values. */
  findByIndex(name: string, filter: KeyFilter): (readonly StoredRecord[])[] {
    if (name !== '_id') return this.#indexOf(name).find(filter);
    const found: StoredRecord[] = [];
    for (const id of filter.keys ?? this.byId.keys()) {
      const record = fits(filter, id) ? this.byId.get(id as string) : undefined;
      if (record) found.push(record);
    }
    return [found];
  }

  #indexOf(name: string): PropertyIndex {
    let index = this.#indexes.get(name);
    if (!index) {
      index = new PropertyIndex(this.model.props[name]!);
      for (const record of this.byId.values()) index.add(record, record.$get(name));
      this.#indexes.set(name, index);
    }
    return index;
  }

  /** The records whose text has such a part, or null when there are more than `most`. */
  findByText(name: string, part: RegExp, most: number): ReadonlySet<StoredRecord> | null {
    let texts = this.#texts.get(name);
    if (!texts) this.#texts.set(name, (texts = new JoinedTexts(this, name)));
    return texts.find(part, most);
  }

  #add(record: StoredRecord): void {
    this.#enter(record, record.$get('_id') as string);
    this.#changed(record);
    this.store.openTransaction().classesWithArrivals.add(this);
  }

  #enter(record: StoredRecord, id: string): void {
    record.$isStored = true;
    this.byId.set(id, record);
    for (const [name, index] of this.#indexes) index.add(record, record.$get(name));
  }

  #remove(record: StoredRecord): void {
    record.$isStored = false;
    this.byId.delete(record.$get('_id') as string);
    for (const [name, index] of this.#indexes) index.remove(record, record.$get(name));
    this.#changed(record);
  }

  #replace(record: StoredRecord, name: string, value: unknown): void {
    const index = this.#indexes.get(name);
    if (record.$owner === null) index?.remove(record, record.$get(name));
    record.$row[name] = value;
    if (record.$owner === null) index?.add(record, value);
    const changed = record.$owner ?? record;
    changed.$records.#changed(changed);
  }

  #changed(record: StoredRecord): void {
    record.$version++;
    this.log.add(record);
    this.store.openTransaction().touched.add(record);
  }
}
