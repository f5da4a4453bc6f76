// What the server does with the versions that a device uploads.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, describe, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';
import { at, SyncClient, task } from '../testing/SyncClient.ts';

const A = 'a'.repeat(24);
const B = 'b'.repeat(24);

let server: Server;
let now: number;

beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  server = createServer({ dataFolder: ':memory:', clock: () => now, recordsPerPage: 4 });
});

const newClient = (userId = server.backend.accounts.create()) => new SyncClient(server, userId);

describe('a version that a device sends', () => {
  const old = { updatedAt: at(10) };
  test.each([
    ['a later change wins', old, { updatedAt: at(11) }, 'sent'],
    ['the sent version wins a tie', old, { updatedAt: at(10) }, 'sent'],
    ['an older change loses', old, { updatedAt: at(9) }, 'stored'],
    ['an older hard deletion wins', old, { updatedAt: at(1), docStatus: 100 }, 'sent'],
    ['nothing undoes a hard deletion', { ...old, docStatus: 100 }, { updatedAt: at(11) }, 'stored'],
    ['a later change undoes a soft deletion', { ...old, docStatus: 99 }, { updatedAt: at(11) }, 'sent'],
  ])('%s', async (_, stored, sent, winner) => {
    const phone = newClient();
    const tablet = newClient(phone.userId);
    await phone.upload('TaskV1', task(A, 0, { title: 'stored', ...stored }));
    await tablet.download();
    const answer = await tablet.upload('TaskV1', task(A, 0, { title: 'sent', ...sent }));
    expect(answer).toEqual({ failedItems: [], needsRefresh: winner === 'stored' });

    // The device that lost gets the winner sent again.
    for (const client of [phone, tablet]) {
      await client.download();
      expect(client.get('TaskV1', A)).toMatchObject({ title: winner });
    }
  });

  test('sent twice, it is written once', async () => {
    const client = newClient();
    await client.upload('TaskV1', task(A, 1));
    await client.download();
    await client.upload('TaskV1', task(A, 1));
    await client.download();
    expect(client.pages.map(({ data }) => data)).toEqual([{ single: [], openlist: {} }]);
  });

  test.each<[story: string, fault: object, refused?: string]>([
    ['an id of another form', { _id: 'x' }],
    ['a missing title', { title: null }],
    ['a record that is not whole', { title: undefined }],
    ['a date that is none', { time: 'tomorrow' }],
    ['a date that nothing can follow', { updatedAt: '+275760-09-13T00:00:00.000Z' }],
    ['a date that days can not be counted from', { time: '9001-01-01T00:00:00.000Z' }],
    ['a day text that is no day', { dateOnly: 'garbage' }],
    ['a day that its month does not have', { generatedDateOnly: '2025-02-30' }],
    ['a day without its zeros', { dateOnly: '2025-3-7' }],
    ['a reminder that devices can not read', { reminderConfig: { reminderDate: 'soon' } }],
    ['an object within a dictionary', { reminderConfig: { data: {} } }],
    ['a broken check item', { subTasks: [{ subId: '1' }] }],
    ['a picture address that takes a second to merge', { attachment: ['x'.repeat(1_000_000)] }, 'tooLong'],
  ])('%s is refused without stopping the others', async (_, fault, refused = 'unreadable') => {
    const client = newClient();
    const { failedItems } = await client.upload('TaskV1', task(B, 1, fault), task(A, 1));
    expect(failedItems).toEqual([{ id: '_id' in fault ? fault._id : B, refused }]);
    await client.download();
    expect([client.get('TaskV1', A), client.get('TaskV1', B)]).toEqual([expect.anything(), undefined]);
  });
});

test('no number of versions makes a record that takes long to merge', async () => {
  const client = newClient();
  for (const version of [1, 2, 3]) {
    const times = Array.from({ length: 9000 }, (_, part) => [`${part} ${version}`, 1]);
    await client.upload('TaskV1', task(A, version, { changeTimes: Object.fromEntries(times) }));
  }
  expect(Object.keys(server.backend.records.get('TaskV1', A)!.changeTimes!).length).toBeLessThan(10_000);
});

test('what two versions make too long is refused', async () => {
  const client = newClient();
  const write = (version: number) => {
    const times = Array.from({ length: 9000 }, (_, part) => [`${part} ${version}`, 1]);
    return client.upload('TaskV1', task(A, version, { changeTimes: Object.fromEntries(times) }));
  };
  expect((await write(2)).failedItems).toEqual([]);
  expect((await write(1)).failedItems).toEqual([{ id: A, refused: 'tooLong' }]);
});

test('a text to which version after version adds does not grow without end', async () => {
  const client = newClient();
  const madeFrom = { [`${Date.parse(at(0)).toString(36)} 0`]: '' };
  const add = (version: number, letter: string) =>
    client.upload('TaskV1', task(A, version, { detail: letter.repeat(1_600_000), madeFrom }));
  expect((await add(1, 'a')).failedItems).toEqual([]);
  expect((await add(2, 'b')).failedItems).toEqual([{ id: A, refused: 'tooLong' }]);
});

test('a large upload is stored in pieces, and others are answered in between', async () => {
  const [slow, quick] = [newClient(), newClient()];
  server.backend.world.clock = () => (now += 5);
  const done: string[] = [];
  const ids = Array.from({ length: 100 }, (_, place) => place.toString(16).padStart(24, '0'));
  const large = slow.upload('TaskV1', ...ids.map((id) => task(id, 1))).then(() => done.push('large'));
  await quick.upload('TaskV1', task(A, 1));
  done.push('small');
  await large;
  expect(done).toEqual(['small', 'large']);
  expect(server.backend.records.list(slow.userId, 'TaskV1')).toHaveLength(100);
});

test.each([
  { dateOnly: '', time: '' },
  { dateOnly: '2024-02-29', time: '2024-02-29T15:59:59.999Z' },
  { dateOnly: '0001-01-01', time: '0001-01-01T00:00:00.000Z' },
  { dateOnly: '9000-12-31', time: '9000-12-31T00:00:00.000Z' },
])('the day $dateOnly is taken', async ({ dateOnly, time }) => {
  const sent = task(A, 1, { dateOnly, time: time || null });
  expect(await newClient().upload('TaskV1', sent)).toMatchObject({ failedItems: [] });
});

test('two entries of one class are refused: the answer has room for one', async () => {
  const entry = { modelName: 'TaskV1', data: [task(A, 1)] };
  const answer = await newClient().call('sync/upload/integrated', { data: [entry, entry] });
  expect(answer.status).toBe(400);
});

test('after a week without the server, what was written meanwhile waits until its clock is set', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-clock-'));
  const start = () => createServer({ dataFolder, clock: () => now });
  start().close();
  server = start();
  const client = newClient();
  const written = { updatedAt: new Date(now + 7 * 86_400_000).toISOString() };
  expect(await client.upload('TaskV1', task(A, 0, written))).toMatchObject({ failedItems: [{ id: A }] });
  now += 7 * 86_400_000;
  expect(await client.upload('TaskV1', task(A, 0, written))).toMatchObject({ failedItems: [] });
  expect(server.backend.records.get('TaskV1', A)).toMatchObject(written);
  server.close();
  rmSync(dataFolder, { recursive: true });
});
