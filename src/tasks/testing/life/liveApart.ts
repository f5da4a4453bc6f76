// One seed for two devices of a user: they share some tasks, live apart in different time zones, and meet again.
import { vi } from 'vitest';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { User } from '#core/schema/User.ts';
import { Database } from '#platform/objectdb/Database.ts';
import type { LiveRecord } from '#platform/objectdb/LiveRecord.ts';
import type { AnyModel, Input, ObjectId } from '#platform/objectdb/schema.ts';
import { checkShown } from './checkTasks.ts';
import { Life } from './Life.ts';
import { nextDeed } from './nextDeed.ts';

const STEPS_TOGETHER = 25;
const STEPS_APART = 20;

export async function liveApart(seed: number): Promise<void> {
  vi.setSystemTime(new Date('2025-02-20 08:30'));
  const life = await Life.begin(seed);
  const story: string[] = [];
  const live = (steps: number) => {
    for (let step = 0; step < steps; step++) {
      life.passHours(30);
      const { name, act } = nextDeed(life);
      const result = act();
      story.push(`${new Date().toString().slice(0, 33)} ${name} ${result.ok ? 'ok' : result.message}`);
    }
  };
  const zone = process.env.TZ;
  try {
    live(STEPS_TOGETHER);
    // What one device does to a whole series and the other to its parts cannot both come true.
    life.changesWholeSeries = false;
    const here = life.realm;
    const there = await copyOf(here);
    const now = Date.now();
    live(STEPS_APART);
    checkShown(life);
    vi.setSystemTime(now);
    process.env.TZ = life.pick(['Asia/Shanghai', 'America/New_York', 'Pacific/Chatham']);
    story.push('the other device');
    switchTo(life, there);
    live(STEPS_APART);
    checkShown(life);
    switchTo(life, await merged(here, there));
    checkShown(life);
  } catch (error) {
    throw new Error(`Seed ${seed}: ${String(error)}\n${story.join('\n')}`, { cause: error });
  } finally {
    process.env.TZ = zone;
  }
}

function switchTo(life: Life, realm: Database): void {
  SharedCommon.updateRealm(realm);
  const user = realm.find(User, life.user._id);
  SharedCommon.updateUser(user);
  Object.assign(life, { realm, user });
}

const copyOf = (realm: Database) => merged(realm);

/** What both devices have after they exchanged everything: the later version wins, a deletion for good always. */
async function merged(...devices: Database[]): Promise<Database> {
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
