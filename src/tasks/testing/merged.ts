// What several devices have after they exchanged everything, for tests.
import { mergeVersions } from '#core/records/mergeVersions.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { AnyModel, Input } from '#platform/objectdb/schema.ts';

export async function merged(...devices: Database[]): Promise<Database> {
  const database = await Database.open({ schema, schemaVersion: REALM_SCHEMA_VERSION });
  database.write(() => {
    // The first one wins where two are equally old.
    for (const device of devices.toReversed()) {
      for (const model of schema.filter(({ embedded }) => !embedded)) {
        for (const record of device.objects(model) as Iterable<LiveRecord>)
          take(database, device, model, record);
      }
    }
  });
  return database;
}

function take(database: Database, device: Database, model: AnyModel, record: LiveRecord): void {
  const fields = fieldsOf(device, model, record);
  const { _id } = fields as { _id: string };
  const stored = database.find(model, _id);
  const { news } = stored ? mergeVersions(model.modelName, fields, stored) : { news: fields };
  database.create<AnyModel>(model, { ...news, _id }, 'modified');
}

const fieldsOf = (device: Database, model: AnyModel, record: LiveRecord): Input<AnyModel> =>
  Object.fromEntries(
    Object.entries(model.props).map(([name, { kind, of }]) => {
      if (kind === 'link') return [name, device.linkId(record, name)];
      if (of?.kind === 'link') return [name, device.linkIds(record, name)];
      return [name, Reflect.get(record, name)];
    }),
  );
