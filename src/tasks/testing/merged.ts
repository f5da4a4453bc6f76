// What several devices have after they exchanged everything, for tests.
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { AnyModel, Input, ObjectId } from '#platform/objectdb/schema.ts';

/** Of each record the later version wins, a deletion for good always. */
export async function merged(...devices: Database[]): Promise<Database> {
  const realm = await Database.open({ schema, schemaVersion: REALM_SCHEMA_VERSION });
  realm.write(() => {
    for (const model of schema.filter(({ embedded }) => !embedded)) {
      const records = new Map<ObjectId, [Database, Versioned]>();
      for (const device of devices) {
        for (const record of device.objects(model) as Iterable<Versioned>) {
          const known = records.get(record._id)?.[1];
          if (!known || beats(record, known)) records.set(record._id, [device, record]);
        }
      }
      for (const [device, record] of records.values())
        realm.create<AnyModel>(model, fieldsOf(device, model, record));
    }
  });
  return realm;
}

interface Versioned extends LiveRecord {
  _id: ObjectId;
  docStatus: number | null;
  updatedAt: Date | null;
}

const beats = (a: Versioned, b: Versioned) =>
  b.docStatus !== DOC_STATUS.HARD_DELETE &&
  (a.docStatus === DOC_STATUS.HARD_DELETE || Number(a.updatedAt) > Number(b.updatedAt));

const fieldsOf = (device: Database, model: AnyModel, record: LiveRecord): Input<AnyModel> =>
  Object.fromEntries(
    Object.entries(model.props).map(([name, { kind, of }]) => {
      if (kind === 'link') return [name, device.linkId(record, name)];
      if (of?.kind === 'link') return [name, device.linkIds(record, name)];
      return [name, Reflect.get(record, name)];
    }),
  );
