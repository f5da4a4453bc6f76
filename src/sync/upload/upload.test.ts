import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { deleteModel, updateModel } from '#core/records/recordLayer.ts';
import { Diary } from '#core/schema/Diary.ts';
import { SyncState } from '#core/schema/SyncState.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task } from '#core/schema/Task.ts';
import { updateSyncState, updateSyncStateOpenList } from '#sync/download/syncStates.ts';
import { RunStopped } from '#sync/run/SyncRun.ts';
import { openTestRun, type TestRun } from '#sync/testing/openTestRun.ts';
import { holdsRefused } from './refusedForGood.ts';
import { type UploadProgress, uploadIntegratedData } from './uploadIntegratedData.ts';
import { uploadModelChanges } from './uploadModelChanges.ts';

const MINUTE = 60_000;
/** Three bytes each. */
const MEGABYTE_OF_SIGNS = 333_333;

let run: TestRun;
beforeEach(async () => {
  run = await openTestRun();
  run.answer = () => ({ success: true });
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

const createTasks = (count: number) =>
  Array.from({ length: count }, (_, place) => run.create(Task, { title: `${place}`, repeat: 0, level: 0 }));
const createTags = (count: number) =>
  Array.from({ length: count }, () => run.create(Tag, { title: 'a', color: 'b' }));
const createDiaries = (count: number) =>
  Array.from({ length: count }, () =>
    run.create(Diary, { content: '', date: new Date(), dateString: '2025-03-07' }),
  );

const sentCounts = () =>
  run.questions.map(({ body }) =>
    (body.data as { modelName: string; data: unknown[] }[]).map(({ modelName, data }) => [
      modelName,
      data.length,
    ]),
  );

async function upload() {
  const reports: UploadProgress[] = [];
  const result = await uploadIntegratedData(run, (progress) => reports.push(progress));
  return { ...result, reports: reports.map((report) => [report.tableProgress, report.syncCompleted]) };
}

test.each([
  ['nothing', () => {}, [], [[1, true]]],
  [
    '250 tasks',
    () => createTasks(250),
    [[['TaskV1', 100]], [['TaskV1', 100]], [['TaskV1', 50]]],
    [
      [0.4, false],
      [0.8, false],
      [1, true],
    ],
  ],
  [
    '30 tags and 90 tasks',
    () => [createTasks(90), createTags(30)],
    [
      [
        ['Tag', 30],
        ['TaskV1', 70],
      ],
      [['TaskV1', 20]],
    ],
    [
      [100 / 120, false],
      [1, true],
    ],
  ],
  [
    '100 tasks',
    () => createTasks(100),
    [[['TaskV1', 100]]],
    [
      [1, false],
      [1, true],
    ],
  ],
  ['100 records of the last class', () => createDiaries(100), [[['Diary', 100]]], [[1, true]]],
])('%s go up in batches', async (_, create, counts, reports) => {
  create();
  expect(await upload()).toEqual({ needsRefresh: false, reports });
  expect(sentCounts()).toEqual(counts);
  expect((await upload()).reports).toEqual([[1, true]]);
  expect(run.questions).toHaveLength(counts.length);
});

test('long records go up in several batches, and one that is too long for any holds up no other', async () => {
  const shown: unknown[] = [];
  const show = (content: object) => void shown.push(content);
  toast.fill({ info: show, error: show, success: show });
  const write = (title: string, size: number) =>
    run.create(Task, { title, repeat: 0, level: 0, detail: '长'.repeat(size) });
  const tasks = [
    ['长篇小说', 16],
    ['a', 1],
    ['b', 1],
    ['c', 0.4],
    ['d', 0.4],
    ['e', 0],
  ] as const;
  const [tooLong, ...others] = tasks.map(([title, megabytes]) => write(title, megabytes * MEGABYTE_OF_SIGNS));
  await upload();
  expect(sentCounts()).toEqual([[['TaskV1', 1]], [['TaskV1', 1]], [['TaskV1', 3]]]);
  expect(others.map(({ syncInfo }) => syncInfo.status)).toEqual([1, 1, 1, 1, 1]);
  expect(tooLong!.syncInfo).toMatchObject({ status: 2, lastError: '内容太长' });
  expect(JSON.stringify(shown)).toContain('长篇小说');

  run.time += MINUTE;
  await upload();
  expect(tooLong!.syncInfo.failureCount).toBe(2);
  expect(shown).toHaveLength(1);
  expect(run.questions).toHaveLength(3);
});

test.each(['all classes', 'one class'])(
  'of a batch that is refused whole, only the culprit fails (%s)',
  async (way) => {
    toast.fill({ info: () => {}, error: () => {}, success: () => {} });
    const tasks = createTasks(20);
    run.refuse = (body) => (JSON.stringify(body).includes('"title":"13"') ? 413 : null);
    await (way === 'one class' ? uploadModelChanges(run, 'TaskV1') : upload());
    const failed = tasks.filter(({ syncInfo }) => syncInfo.status !== 1);
    expect(failed).toEqual([tasks[13]]);
  },
);

test('refused records wait longer each time, the others are done', async () => {
  const [refused, taken] = createTasks(2);
  run.answer = () => ({
    success: true,
    models: { TaskV1: { failedItems: [{ id: refused!._id }], needsRefresh: true } },
  });
  expect((await upload()).needsRefresh).toBe(true);
  expect(taken!.syncInfo).toEqual({ status: 1, failureCount: 0, retryTime: null });
  const failure = { status: 2, lastError: '上传失败' };
  expect(refused!.syncInfo).toEqual({ ...failure, failureCount: 1, retryTime: run.time + MINUTE });

  run.time += MINUTE - 1;
  await upload();
  expect(run.questions).toHaveLength(1);
  run.time += 1;
  await upload();
  expect(refused!.syncInfo).toEqual({ ...failure, failureCount: 2, retryTime: run.time + 5 * MINUTE });
});

test('of what the server will never take, the user hears once for each version', async () => {
  const shown: unknown[] = [];
  toast.fill({ info: (content) => void shown.push(content), error: () => {}, success: () => {} });
  const reasons = ['unreadable', 'tooLong', 'a reason of later versions', undefined];
  const tasks = createTasks(reasons.length);
  const failedItems = tasks.map(({ _id }, place) => ({ id: _id, refused: reasons[place] }));
  run.answer = () => ({ success: true, models: { TaskV1: { failedItems } } });
  await upload();
  run.time += MINUTE;
  await upload();
  expect(shown).toEqual([
    { text1: '内容格式有误，无法同步', text2: '“0”等2条内容仍保存在此设备上，修改后会重新同步' },
    { text1: '内容太长，无法同步', text2: '“1”仍保存在此设备上，缩短后会自动同步' },
  ]);

  run.database.write(() => updateModel(tasks[1]!, { title: '短一点' }));
  await upload();
  expect(shown).toHaveLength(3);
  expect(holdsRefused(run.database)).toBe(true);

  run.database.write(() => tasks.forEach(deleteModel));
  await upload();
  expect(shown).toHaveLength(3);
  expect(holdsRefused(run.database)).toBe(false);
});

test('a refusal that names no record holds for all of its class', async () => {
  const [task] = createTasks(1);
  const [tag] = createTags(1);
  run.answer = () => ({ success: true, models: { TaskV1: { failedItems: [{}] } } });
  await upload();
  expect([task!.syncInfo.status, tag!.syncInfo.status]).toEqual([2, 1]);
});

test('a change made during the upload stays pending', async () => {
  const [changed, taken] = createTasks(2);
  run.answer = () => {
    if (run.questions.length === 1) run.database.write(() => updateModel(changed!, { title: 'new' }));
    return { success: true };
  };
  await upload();
  expect(run.questions).toHaveLength(1);
  expect([changed!.syncInfo.status, taken!.syncInfo.status]).toEqual([0, 1]);
  await upload();
  expect(run.questions[1]!.body.data).toMatchObject([{ data: [{ title: 'new' }] }]);
});

test('a record that the user may no longer write gives way to the version of the server', async () => {
  const [task] = createTasks(1);
  const position = { lastSyncTime: null, lastId: 'x' };
  const state = { TaskV1: position, Tag: position, __watermark: 'w' };
  run.database.write(() => {
    updateSyncState(run.database, 'TaskV1', { lastSyncTime: new Date(), lastId: 'x' });
    updateSyncStateOpenList(run.database, 'list', { listFilterString: JSON.stringify(state) });
  });
  run.answer = () => ({
    success: true,
    models: { TaskV1: { failedItems: [{ id: task!._id, lostAccess: true }] } },
  });
  expect((await upload()).needsRefresh).toBe(true);
  expect(task).toMatchObject({ docStatus: 99, updatedAt: new Date(0), syncInfo: { status: 1 } });
  expect(run.database.find(SyncState, 'TaskV1_sync_state')).toMatchObject({
    lastSyncTime: null,
    lastId: null,
  });
  expect(run.database.find(SyncState, 'list')!.listFilterString).toBe(JSON.stringify({ Tag: position }));
});

test.each([
  ['上传失败: busy', () => ({ success: false, message: 'busy' })],
  ['上传失败: 未知错误', () => ({})],
  [
    'Error: offline',
    () => {
      throw new Error('offline');
    },
  ],
])('"%s" keeps what the server has not confirmed', async (message, answer) => {
  const tasks = createTasks(150);
  run.answer = () => (run.questions.length === 1 ? { success: true } : answer());
  await expect(upload()).rejects.toThrow(message);
  expect(tasks.filter(({ syncInfo }) => syncInfo.status === 0)).toHaveLength(50);
  expect(run.failures).toHaveLength(2);
});

test('nothing is touched once the account has left, and nobody is told', async () => {
  const [task] = createTasks(1);
  run.answer = () => {
    run.isSignedIn = false;
    return { success: true };
  };
  await expect(upload()).rejects.toThrow(RunStopped);
  expect(task!.syncInfo.status).toBe(0);
  expect(run.failures).toEqual([]);
});

test('one class goes up by itself; a batch that the server did not take stays pending', async () => {
  const tasks = createTasks(250);
  createTags(1);
  run.answer = () => ({ success: run.questions.length !== 2, failedItems: [{ id: tasks[0]!._id }] });
  await uploadModelChanges(run, 'TaskV1');
  const counts = [0, 1, 2].map((status) => tasks.filter(({ syncInfo }) => syncInfo.status === status).length);
  expect(counts).toEqual([100, 149, 1]);
  expect(run.questions.map(({ path, body }) => [path, body.modelName, (body.changes as []).length])).toEqual([
    ['sync/upload', 'TaskV1', 100],
    ['sync/upload', 'TaskV1', 100],
    ['sync/upload', 'TaskV1', 50],
  ]);
  expect(tasks[0]!.syncInfo.lastError).toBe('服务器返回上传失败');
});
