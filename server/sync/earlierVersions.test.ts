// Devices with an earlier version of the app go on beside those that were updated.
import { beforeEach, expect, test } from 'vitest';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { downloadIntegratedData } from '#sync/download/downloadIntegratedData.ts';
import { updateSyncState } from '#sync/download/syncStates.ts';
import { openTestRun } from '#sync/testing/openTestRun.ts';
import { uploadIntegratedData } from '#sync/upload/uploadIntegratedData.ts';
import { createServer, type Server } from '../createServer.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';

const [A, B] = ['a'.repeat(24), 'b'.repeat(24)];

let server: Server;
let client: SyncClient;
beforeEach(() => {
  server = createServer({ dataFolder: ':memory:', hasRateLimits: false });
  client = new SyncClient(server, server.backend.accounts.create());
});

/** What earlier versions know of how a series repeats. */
const KNOWN = {
  _id: A,
  task: B,
  repeat: 99,
  repeatInfo: { repeat: 99, interval: 2 },
  startDate: at(0),
  updatedAt: at(1),
};
/**
 * Adds the two properties that earlier versions lack. An upload of KNOWN leaves them out
 * altogether, which is not the same as sending null.
 */
const RULE = { ...KNOWN, weekStart: 0, holdsFrom: '2025-03-07' };

// What the sender left out is kept while the part it depends on is unchanged: a new end keeps
// both. A new first day empties holdsFrom, and an interval of 3 instead of 2 empties weekStart.
test.each([
  ['the end', { endDateOnly: '2025-04-01' }, { holdsFrom: '2025-03-07', weekStart: 0 }],
  ['the first day', { startDate: '2025-03-01T00:00:00.000Z' }, { holdsFrom: null, weekStart: 0 }],
  ['the repeat', { repeatInfo: { repeat: 99, interval: 3 } }, { holdsFrom: '2025-03-07', weekStart: null }],
])(
  'who changes %s of a series without knowing all of its rule leaves it sound',
  async (_, change, expected) => {
    await client.upload('RecurringTaskV1', RULE);
    await client.upload('RecurringTaskV1', { ...KNOWN, ...change, updatedAt: at(2) });
    expect(server.backend.records.get('RecurringTaskV1', A)).toMatchObject({ ...change, ...expected });
  },
);

test('a device that is updated takes over what its earlier version had left out', async () => {
  const run = await openTestRun(client.userId as ObjectId);
  run.answer = async (body, path) => (await client.call(path, body)).data;
  await client.upload('TaskV1', task(B, 1, { status: 9 }));
  await client.upload('RecurringTaskV1', RULE);
  await downloadIntegratedData(run);
  // Found once and kept: the object follows the database, so the last check sees what the second
  // download has written to it.
  const rule = run.database.find(RecurringTask, A)!;
  // Leaves the rule as an earlier version would: a new end that waits to be sent, and holdsFrom
  // empty although the server has it.
  run.database.write(() => {
    const syncInfo = { status: SyncStatus.PENDING, failureCount: 0, retryTime: null };
    Object.assign(rule, { holdsFrom: null, endDateOnly: '2025-04-01', updatedAt: new Date(at(3)), syncInfo });
    updateSyncState(run.database, 'schema', { lastId: 'earlier' });
  });
  // The upload goes first, so that the new end is on the server before the rule is read again.
  // holdsFrom must come back without undoing that end.
  await uploadIntegratedData(run);
  await downloadIntegratedData(run);
  expect(rule).toMatchObject({ holdsFrom: '2025-03-07', endDateOnly: '2025-04-01' });
});

test('an updated device still knows the server, and neither sends nor reads anything again', async () => {
  const run = await openTestRun(client.userId as ObjectId);
  run.answer = async (body, path) => (await client.call(path, body)).data;
  // As earlier versions have stored it.
  const { name: start } = server.backend.starts;
  // These rows hold a lastId and no lastSyncTime. The request must still carry A as the position
  // of its class, with null for the time, instead of starting over.
  const rows = { server: start, schema: '13', RecurringTaskV1: A };
  run.database.write(() => {
    for (const [modelName, lastId] of Object.entries(rows))
      run.database.create(SyncState, { _id: `${modelName}_sync_state`, modelName, lastId });
  });
  await downloadIntegratedData(run);
  await uploadIntegratedData(run);
  const single = expect.objectContaining({ RecurringTaskV1: { lastSyncTime: null, lastId: A } });
  const body = expect.objectContaining({ start, single });
  // This is the whole list of calls: one download request, no second page, and none from the
  // upload.
  expect(run.questions).toEqual([{ path: 'sync/download/integrated', body }]);
});

test('a tick from a device that changes items as a whole stays after the item was renamed elsewhere', async () => {
  const [item, begun, renamed, ticked] = [
    'c'.repeat(24),
    ...[1, 2, 3].map((second) => Date.parse(at(second))),
  ];
  const check = { subId: item, title: '鸡蛋', status: 1, createdAt: at(0), updatedAt: at(0) };
  const times = { whole: begun, [item]: renamed, [`${item} title`]: renamed, [`${item} status`]: begun };
  // Such a device renews only the time of the item, here to 3, while those of its title and status
  // stay at 2 and 1. The tick lasts only if the 3 counts for the status too.
  const after = { subTasks: [{ ...check, status: 2 }], changeTimes: { ...times, [item]: ticked } };
  // Somebody else has changed the task since, in another way.
  await client.upload('TaskV1', task(A, 4, { subTasks: [check], changeTimes: times }));
  // Sent with 3 after the server has taken 4: the task as a whole is the older one, so the tick
  // depends on the times of the parts.
  await client.upload('TaskV1', task(A, 3, after));
  expect(server.backend.records.get('TaskV1', A)).toMatchObject({ subTasks: [{ status: 2 }] });
});
