import { beforeEach, expect, test, vi } from 'vitest';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import type { Task } from '#core/schema/Task.ts';
import type { User } from '#core/schema/User.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import type { PictureOwner } from './recordPictures.ts';
import { UploadItemStatus } from './UploadItem.ts';
import { UploadStore } from './UploadStore.ts';

let memory: MemoryDevice;
let store: UploadStore;
let user: User;
let task: Task;
let owner: PictureOwner;
/** The uploads that wait for an answer, by the content of their picture. */
let uploads: Map<string, (url: string) => void>;

const photo = (content: string) => URL.createObjectURL(new Blob([content]));
const statuses = () => store.items.map(({ status }) => status);

/** A store as the app has it after a start. */
function startStore(): UploadStore {
  uploads = new Map();
  return new UploadStore({
    async draw(picture, copies) {
      const content = await (await readLocalFile(picture)).text();
      if (content === 'damaged') throw new Error('no picture');
      return { size: { width: 1, height: 1 }, copies: copies.map(() => new Blob([content])) };
    },
    async upload(_user, _type, _oid, _name, path) {
      const content = await (await readLocalFile(path)).text();
      return new Promise((resolve) => uploads.set(content, resolve));
    },
  });
}

async function answer(content: string, url = `https://${content}`): Promise<void> {
  await vi.waitFor(() => expect(uploads.has(content)).toBe(true));
  uploads.get(content)!(url);
  uploads.delete(content);
  await new Promise((resolve) => setTimeout(resolve, 5));
}

beforeEach(async () => {
  Logger.level = LogLevel.NONE;
  memory = createMemoryDevice();
  device.fill(memory);
  ({ user } = await openTestRealm());
  task = addTask('2025-03-07 12:00', { attachment: ['https://old'] });
  owner = { userId: user._id, type: UploadType.task, oid: task._id };
  store = startStore();
});

test('pictures enter the list as it is by then, in the order of choice; one that failed can be tried again', async () => {
  store.add(owner, ['a', 'b', 'damaged', 'c'].map(photo));
  await answer('c');
  expect(task.attachment).toEqual(['https://old']);
  SharedCommon.realm!.write(() => updateTaskDoc(task, { attachment: ['https://other'] }));
  await answer('a');
  await answer('b', '');
  expect(task.attachment).toEqual(['https://other', 'https://a', 'https://c']);
  expect(statuses()).toEqual([UploadItemStatus.error]);
  expect(toastStore.toasts.map(({ title }) => title)).toEqual(['图片加载失败']);

  store.retry(store.items[0]!);
  await answer('b');
  expect(task.attachment).toEqual(['https://other', 'https://a', 'https://c', 'https://b']);
  expect(store.items).toEqual([]);
});

test('a picture that is removed while it uploads does not come back', async () => {
  store.add(owner, [photo('a')]);
  await vi.waitFor(() => expect(uploads.size).toBe(1));
  store.remove(store.items[0]!);
  await answer('a');
  expect(task.attachment).toEqual(['https://old']);
  store = startStore();
  await store.resume(user._id);
  expect(store.items).toEqual([]);
});

test('what a killed app left is uploaded at the next start, and never for another account', async () => {
  store.add(owner, ['a', 'b'].map(photo));
  await vi.waitFor(() => expect(uploads.size).toBe(2));
  store = startStore();
  SharedCommon.updateUser({ _id: newObjectId() } as User);
  await store.resume(SharedCommon.user!._id);
  store.add(owner, [photo('c')]);
  expect(store.items).toEqual([]);

  SharedCommon.updateUser(user);
  await store.resume(user._id);
  expect(statuses()).toHaveLength(2);
  await answer('a');
  // The account changes while the last one is on its way.
  SharedCommon.updateUser({ _id: newObjectId() } as User);
  await answer('b');
  expect(task.attachment).toEqual(['https://old', 'https://a']);
  SharedCommon.updateUser(user);
  await store.resume(user._id);
  expect(task.attachment).toEqual(['https://old', 'https://a', 'https://b']);
  expect(await memory.files.list('/documents/pending_pictures/' + user._id)).toEqual([]);
});

test('what is on its way goes to the record that takes the place of its own, also after a restart', async () => {
  const successor = addTask('2025-03-07 12:00', { attachment: ['https://old'] });
  store.add(owner, ['a', 'b'].map(photo));
  await vi.waitFor(() => expect(uploads.size).toBe(2));
  store.handOver(owner, successor._id);
  await vi.waitFor(async () => {
    const files = await memory.files.list('/documents/pending_pictures/' + user._id);
    expect(files.filter((name) => !name.includes(successor._id))).toEqual([]);
  });
  // The upload that was running has lost its file.
  await answer('a', '');
  await answer('a');
  expect(successor.attachment).toEqual(['https://old', 'https://a']);
  store = startStore();
  await store.resume(user._id);
  await answer('b');
  expect(successor.attachment).toEqual(['https://old', 'https://a', 'https://b']);
  expect(task.attachment).toEqual(['https://old']);
  expect(await memory.files.list('/documents/pending_pictures/' + user._id)).toEqual([]);
});

test('a full device uploads too', async () => {
  memory.files.writeBlob = () => Promise.reject(new Error('full'));
  store.add(owner, [photo('a')]);
  await answer('a');
  expect(task.attachment).toEqual(['https://old', 'https://a']);
});
