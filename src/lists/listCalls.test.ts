/*
 * Runs the list calls against a stubbed server and checks what is sent first, what holds a call
 * back and what the user is told. Upload and fetch both write into one shared array of steps,
 * which shows their order as well as their number. Before each test the device, realm and session
 * are set up anew and the steps emptied; afterwards the toasts are dropped, as their store
 * outlives a test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { createTaskDoc } from '#core/records/taskDocs.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { acceptListService, deleteListService, quitListService } from './listCalls.ts';

const eid = newObjectId();
const steps: string[] = [];
/**
 * The calls fetch the manager through the same getInstance, so they meet this spy.
 */
const upload = vi.spyOn(SyncManager.getInstance(), 'uploadEverything');
const fetch = vi.fn<(address: string) => Promise<Response>>();
let realm: TestRealm['realm'];

beforeEach(async () => {
  device.fill(createMemoryDevice());
  ({ realm } = await openTestRealm());
  fillSession(() => 'user');
  steps.length = 0;
  upload.mockImplementation(async () => void steps.push('upload'));
  fetch.mockImplementation(async (address) => {
    // Only the last part of the address is kept: one that ends in /delete adds "delete", which the
    // test compares with its own name.
    steps.push(address.split('/').at(-1)!);
    return Response.json({ statusCode: '10000', message: '' });
  });
  vi.stubGlobal('fetch', fetch);
});

afterEach(() => {
  for (const { id } of toastStore.toasts) toastStore.forget(id);
  vi.unstubAllGlobals();
});

const toasts = () => toastStore.toasts.map(({ title }) => title);

test.each([
  ['delete', deleteListService],
  ['quit', quitListService],
])(
  '%s: all changes go first, and nothing happens to the list while one of them can’t',
  async (name, leave) => {
    expect((await leave({ eid })).success).toBe(true);
    expect(steps).toEqual(['upload', name]);

    // Replaces the recording stub for one call, so this failed upload leaves no step.
    upload.mockRejectedValueOnce(new NetworkError('offline'));
    expect((await leave({ eid })).success).toBe(false);
    realm.write(() => {
      // The task is not given the list's id. One failed task anywhere is enough to stop the call.
      const task = createTaskDoc({ _id: newObjectId(), title: '很长', status: 1, level: 0, repeat: 0 });
      task.syncInfo = { status: SyncStatus.FAILED };
    });
    expect((await leave({ eid })).success).toBe(false);
    // The first call left two steps, the second none, the third only its upload: neither of the
    // failed ones reached the server.
    expect(steps).toEqual(['upload', name, 'upload']);
    expect(toasts()).toEqual(['网络异常，请稍后重试', '有任务未能同步']);
  },
);

test('a call that reaches nobody says so', async () => {
  // fetch rejects with a TypeError when there is no connection.
  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  expect((await acceptListService({ listId: eid, userId: eid })).success).toBe(false);
  expect(toasts()).toEqual(['网络异常，请稍后重试']);
});

test('after a refusal the device learns what another one has changed', async () => {
  // How the refusal is shown doesn't matter here, so the port gets silent functions.
  toast.fill({ error: () => {}, success: () => {}, info: () => {} });
  const sync = vi.spyOn(syncHandler, 'sync').mockResolvedValue();
  fetch.mockResolvedValueOnce(
    Response.json({ statusCode: '10001', message: '成员状态已变化，请刷新后重试' }),
  );
  await acceptListService({ listId: eid, userId: eid });
  // The sync is not awaited by the call, but it is started before the call returns, so it can be
  // checked at once.
  expect(sync).toHaveBeenCalledWith(expect.objectContaining({ forceSync: true }));
});
