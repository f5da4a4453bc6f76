/*
 * Runs whole downloads against a scripted server and checks what they ask, what they store and
 * when they give up. `run.answer` supplies each page, often picked by the number of questions so
 * far, and may change the database or sign the account out while a page is on its way. The tests
 * then compare the questions with the positions kept in SyncState, because a stored position
 * decides where the next question starts. Each test gets a fresh run.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { updateModel } from '#core/records/recordLayer.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { Diary } from '#core/schema/Diary.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { Tag } from '#core/schema/Tag.ts';
import { downloadIntegratedData } from './downloadIntegratedData.ts';
import { downloadModelChanges } from './downloadModelChanges.ts';
import { DOWNLOAD_MODEL_LIST } from '#sync/SYNC_CONSTANTS.ts';
import { RunStopped } from '#sync/run/SyncRun.ts';
import { restartDownload, updateSyncStateOpenList } from './syncStates.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';

const NOON = '2025-03-07T12:00:00.000Z';
const LIST = '65a0000000000000000000aa';

let run: TestRun;
beforeEach(async () => {
  run = await openTestRun();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

/**
 * Pads to the 24 digits of an id: 1 gives 65a000000000000000000001, and 250 ends in 000000fa.
 */
const hex = (number: number) => `65a0000000000000${number.toString(16).padStart(8, '0')}`;
const tag = (number: number) => ({
  _id: hex(number),
  title: 'a',
  color: 'b',
  createdAt: NOON,
  updatedAt: NOON,
});
/**
 * A list's part of a page. It has no lastId, which is stored as null, as `at` expects; the time
 * may be any text because list positions are kept as JSON.
 */
const entry = (number: number, hasMore: boolean) => ({
  modelName: 'Tag',
  changes: [tag(number)],
  lastSyncTime: `t${number}`,
  hasMore,
});
const at = (lastSyncTime: string) => ({ Tag: { lastSyncTime, lastId: null } });
const tags = () => run.database.objects(Tag).items.map(({ _id }) => _id);
const stateOf = (id: string) => run.database.find(SyncState, id);
const listState = () => JSON.parse(stateOf(LIST)!.listFilterString!) as unknown;

test('the first download asks for everything; the next one goes on from there', async () => {
  const position = { lastSyncTime: NOON, lastId: 'x' };
  const pages = [
    {
      data: { single: [{ modelName: 'Tag', changes: [tag(1)], ...position }] },
      nextCursor: 'c',
      hasMore: true,
    },
    {
      data: { single: [{ modelName: 'Tag', changes: [] }] },
      progress: { tableProgress: 1, completedTables: 16 },
    },
  ];
  // The question being answered is already counted, so the first one takes page 0. Past the last
  // page an empty answer ends the download.
  run.answer = () => pages[run.questions.length - 1] ?? {};
  const onProgress = vi.fn();
  await downloadIntegratedData(run, onProgress);

  const nowhere = { lastSyncTime: null, lastId: null };
  const single = Object.fromEntries(DOWNLOAD_MODEL_LIST.map((name) => [name, nowhere]));
  const first = { single, openlist: {}, supportWatermark: true, start: null };
  expect(run.questions[0]).toEqual({ path: 'sync/download/integrated', body: first });
  // A page without a position leaves the one that is stored.
  const second = { ...first, single: { ...single, Tag: position }, cursor: 'c' };
  // The position that came with the first page goes out at once, together with the cursor.
  expect(run.questions[1]!.body).toEqual(second);
  expect(onProgress.mock.calls).toEqual([
    [expect.objectContaining({ tableProgress: 1, completedTables: 16 })],
  ]);

  await downloadIntegratedData(run);
  // A new download sends no cursor: it relies on the stored positions alone.
  expect(run.questions[2]!.body).toEqual({ ...first, single: second.single });
});

test('a list is marked as complete only by the page that completes it', async () => {
  const pages = [
    { [LIST]: { models: [entry(1, true)], contentUpdatedAt: 'w1' } },
    { [LIST]: { models: [entry(2, false)], contentUpdatedAt: 'w1' } },
    { [LIST]: [entry(3, false)] },
  ];
  const states: unknown[] = [];
  run.answer = () => {
    // Runs before the answer is given, so it catches the state that the previous page left: after
    // page 1 on the second question, after page 2 on the third.
    if (run.questions.length > 1) states.push(listState());
    return { data: { openlist: pages[run.questions.length - 1] }, hasMore: run.questions.length < 3 };
  };
  await downloadIntegratedData(run);
  // Page 1 says that more is to come, so its mark 'w1' is not stored. Page 3 is a bare array
  // without a mark, and keeps the one from page 2.
  expect([...states, listState()]).toEqual([
    at('t1'),
    { ...at('t2'), __watermark: 'w1' },
    { ...at('t3'), __watermark: 'w1' },
  ]);
  expect(run.questions[2]!.body.openlist).toEqual({ [LIST]: states[1] });
});

test('a page on its way leaves alone what an upload wants to be read anew', async () => {
  const first = { lastSyncTime: NOON, lastId: 'first' };
  const page = {
    data: {
      single: [
        { modelName: 'Tag', ...first },
        { modelName: 'Note', ...first },
      ],
      openlist: { [LIST]: { models: [{ modelName: 'Tag', ...first }], contentUpdatedAt: 'w1' } },
    },
  };
  run.answer = () => page;
  await downloadIntegratedData(run);
  // The question has gone out with the old position when Tag is reset, so the stored state no
  // longer equals what was sent.
  run.answer = () => {
    run.database.write(() => restartDownload(run.database, 'Tag'));
    // Only the lastId values contain 'first', so the page differs from the earlier one in nothing
    // else.
    return JSON.parse(JSON.stringify(page).replaceAll('first', 'second')) as unknown;
  };
  await downloadIntegratedData(run);
  // Note was not reset and moves on to 'second'. Tag stays at null, and the list, which holds Tag
  // as well, stays empty: neither its position nor its mark comes back.
  const ids = ['Tag', 'Note'].map((name) => stateOf(`${name}_sync_state`)!.lastId);
  expect([...ids, listState()]).toEqual([null, 'second', {}]);
});

test('one bad record undoes its page with the positions; the pages before it stay', async () => {
  const pages = [
    { data: { single: [{ modelName: 'Tag', changes: [tag(1)], lastId: 'first' }] }, hasMore: true },
    { data: { single: [{ modelName: 'Tag', changes: [tag(2), { _id: 'bad' }], lastId: 'second' }] } },
  ];
  run.answer = () => pages[run.questions.length - 1];
  await expect(downloadIntegratedData(run)).rejects.toThrow('deserializing');
  // The second tag is sound, but is not stored because it shares its page with the bad record.
  expect(tags()).toEqual([hex(1)]);
  expect(stateOf('Tag_sync_state')!.lastId).toBe('first');
  expect(run.failures).toHaveLength(2);
});

test('words that are still to go up are sent before a deletion covers them', async () => {
  const entry = run.create(Diary, { title: '晴', content: '', date: new Date(), dateString: '2025-03-07' });
  run.database.write(() => updateModel(entry, { content: '带伞' }));
  // A minute ahead of the local edit, so the change as a whole is the newer one, while the time
  // given for its content is far older.
  const updatedAt = new Date(Date.now() + 60_000);
  const changes = [{ _id: entry._id, content: '', docStatus: 99, updatedAt, changeTimes: { content: 1 } }];
  run.answer = () => ({ data: { single: [{ modelName: 'Diary', changes }] } });
  await downloadIntegratedData(run);
  expect(entry).toMatchObject({ content: '带伞', docStatus: 0, syncInfo: { status: SyncStatus.PENDING } });
  // Set by hand, as no upload runs here. The same answer now takes effect.
  run.database.write(() => (entry.syncInfo = { status: SyncStatus.SYNCED }));
  await downloadIntegratedData(run);
  // The record takes the docStatus of the change but keeps its own text, although the change
  // brings an empty one.
  expect(entry).toMatchObject({ content: '带伞', docStatus: 99 });
});

test('a download ends when the server has no more, however many pages that takes', async () => {
  run.answer = () => {
    const page = run.questions.length;
    const single = [{ modelName: 'Tag', changes: [tag(page)] }];
    // The pages carry no position, so the cursor alone tells one question from the next. Page 250
    // is the first to say that there is no more.
    return { data: { single }, hasMore: page < 250, nextCursor: page };
  };
  await downloadIntegratedData(run);
  expect(run.database.objects(Tag)).toHaveLength(250);

  // The cursor changes each time but nothing comes with it: a new cursor alone must not keep a
  // download going for ever.
  run.answer = () => ({ hasMore: true, nextCursor: run.questions.length });
  await expect(downloadIntegratedData(run)).rejects.toThrow('下载没有进展');
});

// The last row has neither cursor nor position, so the next question would repeat the one before.
test.each([
  ['no data', null, '下载接口返回数据为空'],
  ['another shape', { data: { single: 'x' } }, 'Invalid type'],
  ['the same place for ever', { hasMore: true }, '下载没有进展'],
])('%s ends the download', async (_, answer, message) => {
  run.answer = () => answer;
  await expect(downloadIntegratedData(run)).rejects.toThrow(message);
});

test('a class that stays in the same place ends its download and counts the error', async () => {
  run.answer = () => ({ changes: [], hasMore: true });
  await expect(downloadModelChanges(run, 'Tag')).rejects.toThrow('下载没有进展');
  expect(stateOf('Tag_sync_state')).toMatchObject({ syncStatus: 'error', errorCount: 1 });
});

test('a damaged position starts its list anew', async () => {
  // Text cut off in the middle can't be parsed. The list is still asked for, with an empty state.
  run.database.write(() => updateSyncStateOpenList(run.database, LIST, { listFilterString: '{"Tag":' }));
  await downloadIntegratedData(run);
  expect(run.questions[0]!.body.openlist).toEqual({ [LIST]: {} });
});

test('a page for an account that has left is not stored', async () => {
  // The account leaves while the answer is under way, so the page arrives for a run that is no
  // longer current.
  run.answer = () => {
    run.isSignedIn = false;
    return { data: { single: [{ modelName: 'Tag', changes: [tag(1)] }] } };
  };
  await expect(downloadIntegratedData(run)).rejects.toThrow(RunStopped);
  // Here the account is gone before the call begins.
  await expect(downloadModelChanges(run, 'Tag')).rejects.toThrow(RunStopped);
  // A stop is not a failure: nothing is reported.
  expect([tags(), run.failures]).toEqual([[], []]);
});

test('one class comes by itself, page by page', async () => {
  const pages = [
    { changes: [tag(1)], lastSyncTime: NOON, lastId: 'x', hasMore: true },
    { changes: [tag(2)], lastSyncTime: null, lastId: null, hasMore: false },
  ];
  run.answer = () => pages[run.questions.length - 1];
  await downloadModelChanges(run, 'Tag');
  expect(run.questions.map(({ body }) => body)).toMatchObject([
    { modelName: 'Tag', lastSyncTime: null, lastId: null },
    { modelName: 'Tag', lastSyncTime: NOON, lastId: 'x' },
  ]);
  expect(tags()).toEqual([hex(1), hex(2)]);
  // The last page has null for both: the stored time stays at NOON, while lastId goes from 'x' to
  // null.
  expect(stateOf('Tag_sync_state')).toMatchObject({ lastSyncTime: new Date(NOON), lastId: null });
});
