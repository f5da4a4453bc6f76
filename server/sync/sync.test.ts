import { beforeEach, describe, expect, test } from 'vitest';
import { hashedId } from '#core/records/hashedId.ts';
import { createServer, type Server } from '../createServer.ts';
import { MEMBER_STATUS, type MemberStatus } from '../lists/SharedLists.ts';
import { publishHolidays } from '../publishHolidays.ts';
import { EVERYBODY } from '../storage/placeOf.ts';
import { at, SyncClient, tag, task } from '../testing/SyncClient.ts';

const A = 'a'.repeat(24);
const B = 'b'.repeat(24);
const TAG = 'c'.repeat(24);

let server: Server;
let now: number;

beforeEach(() => {
  now = Date.UTC(2025, 2, 7);
  open(4);
});

function open(recordsPerPage: number): void {
  server = createServer({ dataFolder: ':memory:', clock: () => now, recordsPerPage });
}

const newClient = (userId = server.backend.accounts.create()) => new SyncClient(server, userId);
const newList = ({ userId }: SyncClient) => server.backend.lists.create(userId, '清单');
const join = (list: string, { userId }: SyncClient, status: MemberStatus = MEMBER_STATUS.JOINED) =>
  server.backend.lists.setStatus(list, userId, status);

// Everybody stands in another relation to the creator's list.
const people = async () => {
  const creator = newClient();
  const list = newList(creator);
  const stranger = newClient();
  const [member, applicant, removed] = [newClient(), newClient(), newClient()];
  join(list, member);
  join(list, applicant, MEMBER_STATUS.APPLICANT);
  join(list, removed);
  join(list, removed, MEMBER_STATUS.LEFT);
  return { list, creator, member, applicant, removed, stranger };
};

describe('access', () => {
  test.each([
    ['creator', 'own', true],
    ['member', 'own', false],
    ['stranger', 'own', false],
    ['creator', 'shared', true],
    ['member', 'shared', true],
    ['applicant', 'shared', false],
    ['removed', 'shared', false],
    ['stranger', 'shared', false],
  ] as const)('%s and a task, %s: %s', async (who, where, mayAccess) => {
    const { list, creator, ...others } = await people();
    const client = { creator, ...others }[who];
    const inList = { categoryId: where === 'shared' ? list : null };
    await creator.upload('TaskV1', task(A, 1, inList));
    const failedItems = (id: string) => (mayAccess ? [] : [{ id, lostAccess: true }]);

    await client.download();
    expect(client.get('TaskV1', A)?.title).toBe(mayAccess ? A : undefined);
    expect(await client.upload('TaskV1', task(A, 2, inList))).toMatchObject({ failedItems: failedItems(A) });
    if (where === 'shared') {
      await client.upload('TaskV1', task(B, 2, inList));
      expect(server.backend.records.find('TaskV1', B)?.place.list).toBe(mayAccess ? list : null);
    }
  });

  test('the others of a list see names and pictures, and the tags that its tasks carry', async () => {
    const { list, creator, member } = await people();
    server.backend.accounts.bind(
      creator.userId,
      { kind: 'phone', value: '13800138000' },
      { phone: '13800138000' },
    );
    await creator.upload('Tag', tag(TAG, 1), tag(B, 1));
    await creator.upload('TaskV1', task(A, 1, { categoryId: list, tagId: TAG }));

    await member.download();
    expect(member.get('User', creator.userId)).toMatchObject({
      name: expect.stringMatching(/^用户/),
      phone: null,
      isFormal: true,
    });
    expect([member.get('Tag', TAG), member.get('Tag', B)]).toEqual([expect.anything(), undefined]);
    expect(await member.upload('Tag', tag(TAG, 5))).toMatchObject({ failedItems: [{ lostAccess: true }] });

    await creator.upload('Tag', tag(TAG, 6, { title: '改名' }));
    await member.download();
    expect(member.get('Tag', TAG)?.title).toBe('改名');
    // Seen through their own lists, a record is whole.
    await creator.download();
    expect(creator.get('User', creator.userId)).toMatchObject({ phone: '13800138000' });
  });

  test("a stranger's tag can't be read by putting it on a task", async () => {
    const { list, creator, stranger } = await people();
    await stranger.upload('Tag', tag(TAG, 1));
    await creator.upload('TaskV1', task(A, 1, { categoryId: list, tagId: TAG }));
    await stranger.upload('Tag', tag(TAG, 2));
    await creator.download();
    expect(creator.get('Tag', TAG)).toBeUndefined();
  });

  test("a sub-list with the id of somebody's account doesn't open that", async () => {
    open(500);
    const [victim, thief] = [newClient(), newClient()];
    await victim.upload('TaskV1', task(A, 1));
    const stamps = { createdAt: at(0), updatedAt: at(0) };
    const subList = { _id: victim.userId, title: '子', type: 1, mainListId: newList(thief), ...stamps };
    expect(await thief.upload('TaskCategory', subList)).toMatchObject({ failedItems: [] });
    const openlist = { [victim.userId]: {} };
    const { data } = await thief.call('sync/download/integrated', { single: {}, openlist });
    expect(JSON.stringify(data)).not.toContain(A);
  });

  test('the coming days of a series go up, whoever has taken the ids that they will have', async () => {
    const { list, creator, member, removed } = await people();
    const stamps = { createdAt: at(0), updatedAt: at(0) };
    await creator.upload('RecurringTaskV1', {
      _id: B,
      repeat: 1,
      startDate: at(0),
      categoryId: list,
      ...stamps,
    });
    const id = hashedId(`TaskV1 2025-03-12 0 ${B}`);
    await removed.upload('TaskV1', task(id, 5, { title: '自己的' }));

    const day = { recurringTaskId: B, generatedDateOnly: '2025-03-12', categoryId: list, title: '吃药' };
    // A member may have taken the day along.
    const taken = hashedId(`TaskV1 2025-03-13 0 ${B}`);
    await member.upload('TaskV1', task(taken, 5));
    const again = await creator.upload('TaskV1', task(taken, 0, { ...day, generatedDateOnly: '2025-03-13' }));
    expect(again).toMatchObject({ failedItems: [{ lostAccess: true }] });
    // Of any other record, the id stays with whoever had it first.
    const others = [
      { ...day, recurringTaskId: A },
      { ...day, generatedDateOnly: '2025-03-13' },
      { title: '' },
    ];
    for (const other of others) {
      expect(await creator.upload('TaskV1', task(id, 9, other))).toMatchObject({
        failedItems: [{ lostAccess: true }],
      });
    }
    expect(await creator.upload('TaskV1', task(id, 0, day))).toMatchObject({ failedItems: [] });
    expect(server.backend.records.inList(list, 'TaskV1')).toMatchObject([{ _id: id, ...day }]);
    const kept = server.backend.records.list(removed.userId, 'TaskV1');
    expect(kept).toMatchObject([{ _id: expect.not.stringMatching(id), title: '自己的' }]);
    expect(await removed.upload('TaskV1', task(id, 99))).toMatchObject({
      failedItems: [{ lostAccess: true }],
    });
  });

  test.each([
    ['User', { name: '新名', phone: '1', isFormal: true }, { name: '新名', phone: null, isFormal: false }],
    ['userData', { openListIds: [A] }, { openListIds: [] }],
    ['Preference', { themeId: A, createdBy: B }, { themeId: A, createdBy: expect.not.stringMatching(B) }],
  ])('of %s, a device changes only what is its own', async (model, changes, expected) => {
    const client = newClient();
    const { records } = server.backend;
    const [stored] = records.list(client.userId, model);
    await client.upload(model, { ...stored, ...changes, updatedAt: at(99) });
    expect(records.list(client.userId, model)).toMatchObject([expected]);
  });

  test('a new name that is still on its way survives a binding, and the device learns of both', async () => {
    const client = newClient();
    const { accounts } = server.backend;
    const bind = (kind: 'email' | 'phone', value: string) =>
      accounts.bind(client.userId, { kind, value }, { [kind]: value });
    bind('email', 'lin@example.com');
    await client.download();
    const renamed = { ...client.get('User', client.userId)!, name: '林知夏', updatedAt: at(5) };
    now = Date.parse(at(9));
    bind('phone', '13800138000');
    await client.upload('User', renamed);
    await client.download();
    expect(client.get('User', client.userId)).toMatchObject({ name: '林知夏', phone: '13800138000' });
  });

  test('of a journal entry, the review stays as the server wrote it', async () => {
    const client = newClient();
    const { records } = server.backend;
    const note = { _id: A, title: '', content: '', rating: 5, startDate: at(0), createdAt: at(0) };
    await client.upload('Note', { ...note, aiMood: '平静', updatedAt: at(1) });
    records.change('Note', records.get('Note', A)!, { aiMood: '愉快' });
    await client.upload('Note', { ...note, aiMood: null, aiHasRead: true, updatedAt: at(99) });
    expect(records.get('Note', A)).toMatchObject({ aiMood: '愉快', aiHasRead: true, aiSummary: {} });
  });
});

describe('a task that moves', () => {
  test('is deleted for those who lose sight of it, and stays for those who see both places', async () => {
    const [creator, member] = [newClient(), newClient()];
    const [from, to] = [newList(creator), newList(creator)];
    join(from, member);
    await creator.upload('TaskV1', task(A, 1, { categoryId: from }));
    await Promise.all([creator.download(), member.download()]);

    await creator.upload('TaskV1', task(A, 5, { categoryId: to, title: '秘密' }));
    await Promise.all([creator.download(), member.download()]);
    expect(member.get('TaskV1', A)).toMatchObject({ title: A, docStatus: 99 });
    expect(creator.get('TaskV1', A)).toMatchObject({ title: '秘密', docStatus: 0, categoryId: to });

    await creator.upload('TaskV1', task(A, 6, { categoryId: from, title: '回来' }));
    await member.download();
    expect(member.get('TaskV1', A)).toMatchObject({ title: '回来', docStatus: 0 });
  });

  test('lets a device ask again whose version lies in the old place', async () => {
    const [creator, member] = [newClient(), newClient()];
    const [from, to] = [newList(creator), newList(creator)];
    for (const list of [from, to]) join(list, member);
    await creator.upload('TaskV1', task(A, 1, { categoryId: from }));
    await creator.upload('TaskV1', task(A, 5, { categoryId: to }));

    // The member may leave the new list before its next download, and would then never hear of the move.
    const answer = await member.upload('TaskV1', task(A, 3, { categoryId: from, title: '旧' }));
    expect(answer).toEqual({ failedItems: [{ id: A }], needsRefresh: true });
  });

  test('out of all lists belongs to whoever took it out', async () => {
    const [creator, member] = [newClient(), newClient()];
    const list = newList(creator);
    join(list, member);
    await member.upload('TaskV1', task(A, 1, { categoryId: list }));
    await creator.upload('TaskV1', task(A, 2));
    await Promise.all([creator.download(), member.download()]);
    expect(creator.get('TaskV1', A)).toMatchObject({ createdBy: creator.userId, docStatus: 0 });
    expect(member.get('TaskV1', A)).toMatchObject({ docStatus: 99 });
  });
});

describe('a download', () => {
  test('comes in pages that miss and repeat nothing, lists included', async () => {
    const client = newClient();
    const list = newList(client);
    const ids = Array.from({ length: 23 }, (_, number) => `${number}`.padStart(24, '0'));
    // From a device in step with no clock.
    await client.upload(
      'TaskV1',
      ...ids.map((id, place) => task(id, 1, { categoryId: place % 2 ? list : null })),
    );

    const other = newClient(client.userId);
    await other.download();
    const sent = other.pages.flatMap(({ data }) =>
      [...data.single, ...Object.values(data.openlist).flatMap(({ models }) => models)].flatMap((entry) =>
        entry.modelName === 'TaskV1' ? entry.changes.map(({ _id }) => _id) : [],
      ),
    );
    expect(sent.toSorted()).toEqual(ids);
    const progress = other.pages.map((page) => page.progress.tableProgress);
    expect(progress).toEqual(progress.toSorted((one, next) => one - next));
    expect(progress.at(-1)).toBe(1);

    await other.download();
    expect(other.pages.map(({ data }) => data)).toEqual([{ single: [], openlist: {} }]);
  });

  test('comes in short pages where the records are long', async () => {
    open(500);
    const client = newClient();
    const detail = '长'.repeat(400_000);
    for (const id of [A, B, TAG]) await client.upload('TaskV1', task(id, 1, { detail }));
    const other = newClient(client.userId);
    await other.download();
    expect(other.pages).toHaveLength(2);
    expect([A, B, TAG].map((id) => other.get('TaskV1', id)?.detail === detail)).toEqual([true, true, true]);
  });

  test('gives everything to somebody who joins late, deletions included', async () => {
    const creator = newClient();
    const list = newList(creator);
    const tasks = [task(A, 1, { categoryId: list }), task(B, 1, { categoryId: list, docStatus: 99 })];
    await creator.upload('TaskV1', ...tasks);
    const late = newClient();
    await late.download();
    now += 1000;
    join(list, late);
    await late.download();
    expect(late.get('TaskCategory', list)).toMatchObject({ title: '清单' });
    expect(late.get('TaskV1', A)).toMatchObject({ docStatus: 0 });
    expect(late.get('TaskV1', B)).toMatchObject({ docStatus: 99, title: B });
  });

  test('brings the public holidays, each once', async () => {
    publishHolidays(server.backend);
    publishHolidays(server.backend);
    const { data } = await newClient().call('sync/download', { modelName: 'Holiday' });
    expect(data).toMatchObject({ hasMore: true });
    const days = server.backend.records.list(EVERYBODY, 'Holiday').map(({ dateStr }) => dateStr);
    expect(new Set(days).size).toBe(days.length);
    expect(days).toContain('2025-10-01');
  });

  test('by class begins with the own account', async () => {
    const client = newClient();
    const position = { lastSyncTime: null, lastId: null };
    const first = await client.call('sync/download', { modelName: 'User', ...position });
    expect(first.data).toMatchObject({ changes: [{ _id: client.userId }], hasMore: false });
    const { lastSyncTime, lastId } = first.data;
    const next = await client.call('sync/download', { modelName: 'User', lastSyncTime, lastId });
    expect(next.data).toMatchObject({ changes: [], lastSyncTime, lastId, hasMore: false });
  });
});

test('failures that the app reports are kept', async () => {
  const client = newClient();
  await client.call('sync/report/error', {
    errorMsg: '上传失败',
    reportInfo: { type: 'upload' },
    deviceInfo: {},
  });
  await client.call('sync/report/migrationError', { errorMsg: '清理失败', details: {}, deviceInfo: {} });
  const stored = server.backend.database.prepare('SELECT account, json FROM syncReports').all();
  expect(stored).toMatchObject([{ account: client.userId }, { json: expect.stringContaining('清理失败') }]);
});
