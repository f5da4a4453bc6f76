// Makes the class that a record class extends: an accessor for each property, over the stored row.
import { readObserver } from '#platform/objectdb/records/readObserver.ts';
import type { Row } from '#platform/objectdb/records/RowShape.ts';
import { StoredRecord } from '#platform/objectdb/records/StoredRecord.ts';
import type { Model, Prop, Props } from './schema.ts';

/** The record class adds methods only: a field of its own would hide the property. */
export function model<const Name extends string, P extends Props>(
  name: Name,
  props: P,
): Model<P> & { readonly modelName: Name } {
  class ModelRecord extends StoredRecord {
    static readonly modelName = name;
    static readonly props = props;
    static readonly embedded = !('_id' in props);
  }
  for (const [property, prop] of Object.entries(props)) {
    Object.defineProperty(ModelRecord.prototype, property, accessor(property, prop));
  }
  return ModelRecord as unknown as Model<P> & { readonly modelName: Name };
}

function accessor(name: string, prop: Prop): PropertyDescriptor {
  return {
    enumerable: true,
    get: isReadAsStored(prop)
      ? function (this: StoredRecord) {
          readObserver.current?.read(this.$owner ?? this);
          // A list or dictionary comes from storage unfrozen.
          return Object.freeze(this.$get(name));
        }
      : function (this: StoredRecord) {
          readObserver.current?.read(this.$owner ?? this);
          return fromStored(this, prop, hasParts(prop) ? this.$getParts(name) : this.$get(name));
        },
    set(this: StoredRecord, value: unknown) {
      this.$records.assign(this, name, value);
    },
  };
}

/** One live object for each embedded row, so that it can be compared by identity. */
const liveEmbedded = new WeakMap<Row, StoredRecord>();

/** From the stored form of a value to what reading a property gives. */
function fromStored(record: StoredRecord, prop: Prop, value: unknown): unknown {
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
function isReadAsStored({ kind, of }: Prop): boolean {
  if (kind === 'list') return isReadAsStored(of!);
  return kind !== 'date' && kind !== 'link' && kind !== 'embedded';
}

const hasParts = ({ kind, of }: Prop): boolean => kind === 'embedded' || of?.kind === 'embedded';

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
