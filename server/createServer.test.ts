/*
 * Runs the whole server inside the test process, without a port: requests go in through
 * callServer, SyncClient or server.handle, while server.backend lets a test prepare and inspect
 * what lies behind them. Each test gets a fresh folder and a clock that moves only when the test
 * changes `now`, so expiry and limits need no waiting. A test that restarts the server has to
 * close it first, because the folder is locked, and has to leave an open one in `server` for the
 * clean-up.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createServer, type Server } from './createServer.ts';
import { callServer } from './testing/callServer.ts';
import { at, SyncClient, task } from './testing/SyncClient.ts';

/**
 * No account with this id is created: findAccount goes by the token alone, so a token issued for
 * it is enough.
 */
const ACCOUNT = '65a000000000000000000001';

let folder: string;
let now: number;
let server: Server;

/**
 * The clock reads `now` at each call, so changing the variable also moves the time of a server
 * that is already open.
 */
const open = () => createServer({ dataFolder: folder, appFolder: folder, clock: () => now });
const issue = (expiresAt: number) =>
  server.backend.tokens.issue({ account: ACCOUNT, expiresAt, viewing: false });
const storedCrashes = () => server.backend.database.prepare('SELECT json FROM crashEvents').all();

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-server-'));
  now = Date.UTC(2025, 2, 7);
  writeFileSync(join(folder, 'index.html'), '<title>Kestova</title>');
  server = open();
});
afterEach(() => {
  vi.restoreAllMocks();
  server.close();
  rmSync(folder, { recursive: true });
});

test('a call is answered for the account of its token, and what it stored outlives a restart', async () => {
  const token = issue(now + 1000);
  const batch = { events: [{ message: 'one' }, { message: 'x'.repeat(30_000) }], source: 'app-fallback' };
  expect(await callServer(server, 'v3/crash/fallback', batch, token)).toMatchObject({ statusCode: '10000' });

  server.close();
  server = open();
  // The event of 30,000 characters leaves no row, though the call as a whole succeeded.
  expect(storedCrashes()).toEqual([{ json: '{"message":"one"}' }]);
  expect(await callServer(server, 'v3/config/app', {}, token)).toMatchObject({ statusCode: '10000' });
});

// createServer locks the folder before it opens the database, so the second one has to fail before
// it can touch a table. The version set by hand would reveal a change.
test('a second server leaves the tables of the running one alone', () => {
  const version = () => server.backend.database.prepare('PRAGMA user_version').get();
  server.backend.database.exec('PRAGMA user_version = 4');
  expect(open).toThrow('running already');
  expect(version()).toEqual({ user_version: 4 });
});

test('the data folder never holds a token', async () => {
  const token = issue(now + 1000);
  await callServer(server, 'v3/config/app', {}, token);
  // SQLite may hold the latest writes in a file beside the database. Closing the last connection
  // moves them into the one that is searched here.
  server.close();
  expect(readFileSync(join(folder, 'kestova.sqlite')).includes(token)).toBe(false);
  server = open();
});

const tooLarge = { events: ['x'.repeat(600_000)], source: 'app-fallback' };
// Tokens are functions because the table is built before beforeEach has set `now` and `server`. A
// token must expire later than the clock: issue(now) is already too old, and issue(now + 1) is
// just good enough.
test.each([
  ['no token', 401, { events: [1], source: 'app-fallback' }, () => undefined],
  ['an unknown token', 401, { events: [1], source: 'app-fallback' }, () => 'made-up'],
  ['an expired token', 401, { events: [1], source: 'app-fallback' }, () => issue(now)],
  ['a body that is no JSON', 400, '{', () => issue(now + 1)],
  ['a body of another shape', 400, { events: 1 }, () => issue(now + 1)],
  ['a body that is too large', 413, tooLarge, () => issue(now + 1)],
])('%s is answered in the envelope, and nothing is stored', async (_, status, body, token) => {
  const answer = await callServer(server, 'v3/crash/fallback', body, token());
  expect(answer).toMatchObject({ status, statusCode: String(status), message: expect.any(String) });
  expect(storedCrashes()).toEqual([]);
});

test('a stranger is refused before the body has come', async () => {
  // This stream neither delivers a byte nor ends, so a server that read the body before it looked
  // at the token would never answer.
  const endless = { method: 'POST', body: new ReadableStream(), duplex: 'half' } as RequestInit;
  const request = new Request('http://localhost/api/v3/sync/upload', endless);
  expect((await server.handle(request)).status).toBe(401);
});

test('a stranger can send little', async () => {
  // STRANGERS_BODY is 10,000 bytes, and the JSON around the padding takes 14: 9,014 bytes fit,
  // 10,014 don't.
  const register = 'v3/auth/user/registerVisitor';
  expect(await callServer(server, register, { padding: 'x'.repeat(9000) })).toMatchObject({ status: 200 });
  expect(await callServer(server, register, { padding: 'x'.repeat(10_000) })).toMatchObject({ status: 413 });
});

/**
 * 1.5 MB of empty objects. The third case is just as long and accepted, so the first is refused
 * for its number of values, not for its bytes. The third starts with an escaped quote and an
 * escaped backslash: a scan that misread either would take the text for structure.
 */
const endless = '{},'.repeat(500_000);
test.each([
  ['as many values as fill the memory', `[${endless}{}]`, 413],
  ['values nested without end', '['.repeat(200) + ']'.repeat(200), 413],
  ['a text that only looks like them', JSON.stringify([`"\\${endless}${'['.repeat(200)}`]), 200],
])('of an upload with %s', async (_, changes, status) => {
  const body = `{"modelName":"TaskV1","changes":${changes}}`;
  expect(await callServer(server, 'v3/sync/upload', body, issue(now + 1))).toMatchObject({ status });
});

test('too many calls are turned away until their time has passed', async () => {
  // The token has to outlive the minute that passes below, or the last call would get 401.
  const token = issue(now + 1_000_000);
  const call = async () => (await callServer(server, 'v3/config/app', {}, token)).status;
  const first = await Promise.all(Array.from({ length: 31 }, call));
  expect(first.filter((status) => status === 200)).toHaveLength(30);
  expect(first.at(-1)).toBe(429);
  now += 60_000;
  expect(await call()).toBe(200);
});

test('in a day an account brings so much, and all visitors from one network a third of it together', async () => {
  const { accounts, tokens, world } = server.backend;
  world.bytesPerDay = 3000;
  const change = (isVisitor: boolean, network: string) => {
    const account = accounts.create();
    // Until something is bound to it, an account counts as a visitor.
    if (!isVisitor) accounts.bind(account, { kind: 'test', value: account }, {});
    const token = tokens.issue({ account, expiresAt: Number.MAX_SAFE_INTEGER, viewing: false });
    const body = { modelName: 'TaskV1', changes: [task(account, 1, { detail: 'x'.repeat(1000) })] };
    return async () => (await callServer(server, 'v3/sync/upload', body, token, network)).status;
  };
  // Visitors of one network share a third of 3,000 bytes. The first body, with its 1,000
  // characters of detail, uses that up for network a, while b has a share of its own.
  const [one, another, elsewhere] = [change(true, 'a'), change(true, 'a'), change(true, 'b')];
  expect([await one(), await another(), await elsewhere()]).toEqual([200, 503, 200]);
  const user = change(false, 'a');
  // What the database grows by may count beyond the body, so the test demands a refusal among the
  // four calls without saying which.
  expect([await user(), await user(), await user(), await user()]).toContain(503);
  now += 86_400_000;
  expect(await another()).toBe(200);
});

test('what a call leaves on the disk counts, however little it has brought', async () => {
  const { accounts, lists, world } = server.backend;
  // This account is a visitor, so its share is 500,000 bytes. The first upload brings about
  // 200,000, and each move leaves a copy as large. After two moves about 600,000 are counted, so
  // the third is refused, though the moves themselves send next to nothing.
  world.bytesPerDay = 1_500_000;
  const client = new SyncClient(server, accounts.create());
  // The list that a task leaves keeps a copy.
  const moveToNewList = async (second: number, more: object = {}) => {
    const place = { categoryId: lists.create(client.userId, '清单'), updatedAt: at(second) };
    const changes = [{ _id: 'a'.repeat(24), ...place, ...more }];
    return (await client.call('sync/upload', { modelName: 'TaskV1', changes })).status;
  };
  expect(await moveToNewList(0, { title: '', repeat: 0, level: 0, detail: 'x'.repeat(200_000) })).toBe(200);
  expect([await moveToNewList(1), await moveToNewList(2), await moveToNewList(3)]).toEqual([200, 200, 503]);
});

test('on a disk that is nearly full, visitors leave nothing more by any call, and can still sign in', async () => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { accounts, world } = server.backend;
  world.freeSpace = () => 500_000_000;
  const client = new SyncClient(server, accounts.create());
  const calls: [path: string, body: object, status: number][] = [
    ['sync/upload', { modelName: 'TaskV1', changes: [] }, 503],
    ['sync/returnReviews', { reviews: [] }, 503],
    ['crash/fallback', { events: [], source: 'app-fallback' }, 503],
    ['activity/openList/create', { title: '清单' }, 503],
    ['auth/verifyPhone', { phoneNumber: '13800138000' }, 200],
  ];
  for (const [path, body, status] of calls) expect(await client.call(path, body)).toMatchObject({ status });
  const register = (known?: object) => callServer(server, 'v3/auth/user/registerVisitor', { known });
  expect(await register()).toMatchObject({ status: 200 });
  // It would come with up to a hundred lists.
  const fromElsewhere = { userId: 'f'.repeat(24), listIds: [], token: 'x'.repeat(43) };
  expect(await register(fromElsewhere)).toMatchObject({ status: 503 });
  // Five calls were refused, but the console is told once.
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The disk .* is nearly full/)]]);
});

test('a limit and a wait end no later for a clock that was set back', async () => {
  const { accounts, codes, limiter, starts } = server.backend;
  const once = { calls: 1, per: 1000 };
  // Asking uses up the one call allowed, so the number and order of the asks matter.
  const ask = () => [limiter.allows('a', once, now), codes.mustWait('13800138000', now)];
  codes.issue(accounts.create(), '13800138000', now);
  expect([ask(), ask()]).toEqual([
    [true, true],
    [false, true],
  ]);
  starts.noteLoss(['list'], now);
  expect(starts.isMakersTurn('list', now)).toBe(true);
  // Both starting times now lie a day ahead. A plain `now - start` would be negative and keep the
  // limit and the wait going for that day. Instead a new span begins at once: the first ask is
  // allowed, the second isn't, and no code has to be waited for.
  now -= 86_400_000;
  expect([ask(), ask()]).toEqual([
    [true, false],
    [false, false],
  ]);
  expect(starts.isMakersTurn('list', now)).toBe(false);
});

test('a fault undoes everything that its call had written', () => {
  // The record is written before the throw, so the list can be empty only if the transaction was
  // rolled back.
  const { backend } = server;
  const work = () => {
    backend.records.put('Tag', { _id: backend.newId(), createdBy: ACCOUNT });
    throw new Error('broken');
  };
  expect(() => backend.transaction(work)).toThrow('broken');
  expect(backend.records.list(ACCOUNT, 'Tag')).toEqual([]);
});

test('on a full disk a call fails, and what was there stays', async () => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { accounts, database, records } = server.backend;
  const client = new SyncClient(server, accounts.create());
  const [first, second] = ['a'.repeat(24), 'b'.repeat(24)];
  await client.upload('TaskV1', task(first, 1));
  const { page_count: pages } = database.prepare('PRAGMA page_count').get() as { page_count: number };
  const upload = () =>
    client.call('sync/upload', {
      modelName: 'TaskV1',
      changes: [task(second, 1, { detail: 'x'.repeat(99_999) })],
    });
  // Simulates the full disk: SQLite may not grow the file by a single page, and the new detail
  // needs about 25 of 4,096 bytes. The limit belongs to the connection, so it has to be set on the
  // server's own.
  database.exec(`PRAGMA max_page_count = ${pages}`);
  expect((await upload()).status).toBe(500);
  expect([records.get('TaskV1', first), records.get('TaskV1', second)]).toEqual([expect.anything(), null]);
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The disk .* is full/)]]);
  database.exec(`PRAGMA max_page_count = ${pages + 100}`);
  expect((await upload()).status).toBe(200);
});

test('damage that only a call finds is told on the console, once a day', async () => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  const words = 'x'.repeat(50_000);
  const changes = [task('a'.repeat(24), 1, { detail: words })];
  const upload = async () =>
    (await new SyncClient(server, ACCOUNT).call('sync/upload', { modelName: 'TaskV1', changes })).status;
  expect(await upload()).toBe(200);
  server.close();
  const path = join(folder, 'kestova.sqlite');
  const content = readFileSync(path);
  const page = 4096;
  // A long text continues on overflow pages: four bytes that point to the next page, then 4,092 of
  // text. A run of that length doesn't fit beside the headers of an ordinary page, so the first
  // match lies on an overflow page, four bytes in, and rounding down gives its start. Filling it
  // with sevens also ruins the pointer, which SQLite notices when it reads this record.
  const start = Math.floor(content.indexOf(words.slice(0, page - 4)) / page) * page;
  writeFileSync(path, content.fill(7, start, start + page));

  server = open();
  // Opening succeeds, because the damage shows only once the upload meets the stored task.
  expect([await upload(), await upload()]).toEqual([500, 500]);
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The database is damaged/)]]);
  now += 24 * 60 * 60_000;
  await upload();
  expect(print).toHaveBeenCalledTimes(2);
});

// index.html is the one page in the folder, so /week shows that paths of the app get it too, while
// a missing file with an ending gets 404. Plain objects inherit `constructor`, so a careless
// lookup of help pages would find it. URL parsing leaves `..%2f` as it is, so the last path
// reaches the server unshortened.
test.each([
  ['/', 200],
  ['/week', 200],
  ['/help/privacy', 200],
  ['/help/constructor', 404],
  ['/missing.js', 404],
  ['/kestova.sqlite/..%2f..%2fetc/passwd.txt', 404],
])('the page %s is answered with %i', async (path, status) => {
  expect((await server.handle(new Request(`http://localhost${path}`))).status).toBe(status);
});
