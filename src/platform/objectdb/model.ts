// Makes the class that a record class extends: an accessor for each property, over the stored row.
import { fromStored, isReadAsStored } from '#platform/objectdb/records/fromStored.ts';
import { readObserver } from '#platform/objectdb/records/readObserver.ts';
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
          return this.$row[name];
        }
      : function (this: StoredRecord) {
          readObserver.current?.read(this.$owner ?? this);
          return fromStored(this, prop, this.$row[name]);
        },
    set(this: StoredRecord, value: unknown) {
      this.$records.assign(this, name, value);
    },
  };
}
