import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { AnyModel } from '#platform/objectdb/schema.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { fillRingingDevice } from '#tasks/testing/ringing.ts';
import { addSeries } from '#tasks/testing/taskFixtures.ts';
import { createNextTaskAndNow } from './recurringEngine.ts';

const SERIES: AnyModel[] = [RecurringTask, RecurringTaskDateRecord, Task];

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  await fillRingingDevice();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

/** Continues on the device that was opened last. */
function moveTo(zone: string, now: string): void {
  vi.stubEnv('TZ', zone);
  vi.setSystemTime(now);
}

function copyRecords(from: Database, to: Database): void {
  to.write(() => {
    for (const model of SERIES) {
      const links = ['task', 'createdBy'].filter((name) => name in model.props);
      for (const record of from.objects(model)) {
        const linkIds = links.map((name) => [name, from.linkId(record, name)]);
        to.create(model, { ...record.toPlain(), ...Object.fromEntries(linkIds) });
      }
    }
  });
}

const generatedFor = (day: string) =>
  [Task, RecurringTaskDateRecord].map((model) =>
    Array.from(
      activeObjects(currentOwner().realm, model).filtered('generatedDateOnly == $0', day),
      ({ _id, createdAt, updatedAt }) => ({ _id, createdAt, updatedAt }),
    ),
  );

const unfold = (masterId: string) =>
  runWrite(() => {
    const { realm } = currentOwner();
    createNextTaskAndNow(realm, realm.find(Task, masterId)!);
  });

test('two devices in different zones unfold a series into the same records, older than any edit', async () => {
  const here = await openTestRealm();
  moveTo('Asia/Shanghai', '2025-03-10T01:00Z');
  const { rule, master } = addSeries('2025-03-10 09:00', { repeat: RepeatType.Daily });
  const synced = await openTestRealm();
  copyRecords(here.realm, synced.realm);

  moveTo('America/Los_Angeles', '2025-03-14T12:05Z');
  unfold(master._id);
  const madeThere = generatedFor('2025-03-15');
  const { createdAt } = rule;
  const stamps = { createdAt, updatedAt: new Date(0) };
  expect(madeThere).toMatchObject([[stamps], [stamps]]);

  const third = await openTestRealm();
  copyRecords(here.realm, third.realm);
  moveTo('Asia/Shanghai', '2025-03-14T12:00Z');
  unfold(master._id);
  expect(generatedFor('2025-03-15')).toEqual(madeThere);
});
