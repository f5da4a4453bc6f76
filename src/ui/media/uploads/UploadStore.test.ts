/*
 * Takes photos through UploadStore from the moment they are chosen until their addresses stand in
 * a record, on a device in memory and a test realm. Drawing, uploading and the news that the
 * server can be reached are replaced by parts that the tests steer: an upload stays open until
 * `answer` settles it, so each test decides the order of events. A photo is a short text that
 * survives drawing, which lets a test name the upload it means. A killed app is played by starting
 * a second store over the same files and leaving the first one's uploads unanswered.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { idOfOwn } from '#core/records/hashedId.ts';
import { activeObjects, createModel } from '#core/records/recordLayer.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { Task } from '#core/schema/Task.ts';
import type { User } from '#core/schema/User.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { processDownloadedModelData } from '#sync/download/processDownloadedModelData.ts';
import { giveWay } from '#sync/records/giveWay.ts';
import type { Upload } from '#sync/storage/OssUtils.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { UnreadablePicture } from '#ui/media/drawCopies.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import type { PictureOwner } from './recordPictures.ts';
import { UploadItemStatus } from './UploadItem.ts';
import { UploadStore } from './UploadStore.ts';

let memory: MemoryDevice;
let store: UploadStore;
let user: User;
let task: Task;
/**
 * Carries no `record`: each UploadItem looks it up when it is made and holds on to it.
 */
let owner: PictureOwner;
/** The uploads that wait for an answer, by the content of their picture. */
let uploads: Map<string, (answer: Upload) => void>;
/** While it is pending, no photo is drawn. */
let canDraw: Promise<void>;
/** Those who want to hear that the server may answer again. */
let whenReachable: Set<() => void>;

/**
 * `tellUnreadable` looks at bytes 4 to 12, which here read "ftypheic". Neither text can be drawn,
 * but only this one adds the advice about HEIC to the message.
 */
const HEIC = '\0\0\0\x18ftypheic';
const UNREADABLE = ['damaged', HEIC];

const photo = (content: string) => URL.createObjectURL(new Blob([content]));
/**
 * Delivered pictures leave `items`, so this shows just what is still under way or has failed.
 */
const statuses = () => store.items.map(({ status }) => status);

/** A store as the app has it after a start. */
function startStore(): UploadStore {
  // The map is replaced, not emptied, so a test can no longer answer what an earlier store had
  // running. To that store its uploads hang forever, as if the app had been killed.
  uploads = new Map();
  canDraw = Promise.resolve();
  whenReachable = new Set();
  return new UploadStore({
    async draw(picture, copies) {
      // Read when the drawing starts. A store that met a pending promise here stays stuck, even
      // after the next start has put a resolved one in its place.
      await canDraw;
      const content = await (await readLocalFile(picture)).text();
      if (UNREADABLE.includes(content)) throw new UnreadablePicture();
      // One copy for each that is wanted, all with the photo's own text. The second is what gets
      // uploaded, so `upload` still finds the text by which `answer` knows it.
      return { size: { width: 1, height: 1 }, copies: copies.map(() => new Blob([content])) };
    },
    async upload(_user, _type, _oid, _name, path) {
      const content = await (await readLocalFile(path)).text();
      return new Promise((resolve) => uploads.set(content, resolve));
    },
    // The store passes the same function each time, so the set holds it once however many pictures
    // wait. It is not taken out after a call, and a test can call it again for another round.
    whenReachable: (send) => void whenReachable.add(send),
  });
}

/**
 * Waits until the upload has begun, since keeping and drawing come first. The entry is deleted so
 * that a second answer for the same content waits for a new attempt. The pause at the end lets the
 * store deliver before the test looks.
 */
async function answer(content: string, failure?: Upload['failure']): Promise<void> {
  await vi.waitFor(() => expect(uploads.has(content)).toBe(true));
  uploads.get(content)!(failure ? { failure } : { url: `https://${content}` });
  uploads.delete(content);
  await new Promise((resolve) => setTimeout(resolve, 5));
}

beforeEach(async () => {
  Logger.level = LogLevel.NONE;
  memory = createMemoryDevice();
  device.fill(memory);
  ({ user } = await openTestRealm());
  // The address that is there already shows whether new ones are added behind it or overwrite it.
  task = addTask('2025-03-07 12:00', { attachment: ['https://old'] });
  owner = { userId: user._id, type: UploadType.task, oid: task._id };
  store = startStore();
});

test('pictures enter the list as it is by then, in the order of choice; one that failed can be tried again', async () => {
  store.add(owner, ['a', 'b', 'damaged', HEIC, 'c'].map(photo));
  await answer('c');
  // "c" is uploaded, but "a" and "b" before it are still running, so `readyOf` gives nothing yet.
  expect(task.attachment).toEqual(['https://old']);
  SharedCommon.realm!.write(() => updateTaskDoc(task, { attachment: ['https://other'] }));
  await answer('a');
  await answer('b', 'refused');
  // The refusal of "b" ends its hold on the order: an error no longer counts as running, and "c"
  // may pass. After the retry "b" therefore lands behind "c".
  expect(task.attachment).toEqual(['https://other', 'https://a', 'https://c']);
  expect(statuses()).toEqual([UploadItemStatus.error]);
  expect(toastStore.toasts).toMatchObject([
    { title: '2张图片加载失败', detail: expect.stringContaining('HEIC') },
  ]);

  store.retry(store.items[0]!);
  await answer('b');
  expect(task.attachment).toEqual(['https://other', 'https://a', 'https://c', 'https://b']);
  expect(store.items).toEqual([]);
});

test('an app that is closed at once loses none of twenty photos', async () => {
  const contents = Array.from({ length: 20 }, (_, index) => String(index));
  // Nothing gets past drawing, so the twenty files can only come from the step that keeps all
  // photos first.
  canDraw = new Promise(() => {});
  store.add(owner, contents.map(photo));
  const folder = `/documents/pending_pictures/${user._id}`;
  await vi.waitFor(async () => expect(await memory.files.list(folder)).toHaveLength(20));
  store = startStore();
  await store.resume(user._id);
  expect(store.picturesOf(owner, [])).toHaveLength(20);
  for (const content of contents) await answer(content);
  // The names end in _1 to _20. Sorted as text, _10 would come before _2, so this also holds the
  // order in which they are taken up again.
  expect(task.attachment).toEqual(['https://old', ...contents.map((content) => `https://${content}`)]);
});

test('what finds no server goes up by itself once there is one', async () => {
  store.add(owner, [photo('a')]);
  await answer('a', 'unreachable');
  expect(statuses()).toEqual([UploadItemStatus.offline]);
  for (const send of whenReachable) send();
  await answer('a');
  expect(task.attachment).toEqual(['https://old', 'https://a']);
});

test('what is too large for the way to the server is told once, lets smaller ones pass, and is tried again', async () => {
  const shown = toastStore.toasts.length;
  store.add(owner, ['a', 'b', 'small'].map(photo));
  for (const content of ['a', 'b']) await answer(content, 'tooLarge');
  await answer('small');
  for (const send of whenReachable) send();
  // The second refusal shows no message, because `isTooLarge` stays set on the items from the
  // first round.
  for (const content of ['a', 'b']) await answer(content, 'tooLarge');
  expect(toastStore.toasts.slice(shown)).toMatchObject([{ title: '照片超过了服务器允许的大小' }]);
  expect(statuses()).toEqual([UploadItemStatus.offline, UploadItemStatus.offline]);
  for (const send of whenReachable) send();
  for (const content of ['a', 'b']) await answer(content);
  expect(task.attachment).toEqual(['https://old', 'https://small', 'https://a', 'https://b']);
});

test('an account without room is told so once, and sends nothing in vain until the user tries again', async () => {
  const contents = ['a', 'b', 'c', 'd', 'e'];
  const { noRoom } = UploadItemStatus;
  const shown = toastStore.toasts.length;
  store.add(owner, contents.map(photo));
  for (const content of ['a', 'b', 'c']) await answer(content, 'noRoom');
  // With three lanes, "d" and "e" queue behind "a" and "b". When their turn comes, an item without
  // room exists already, so they get the same status without being sent.
  expect(statuses()).toEqual([noRoom, noRoom, noRoom, noRoom, noRoom]);
  expect(toastStore.toasts.slice(shown)).toMatchObject([{ title: '云端图片空间已满' }]);
  expect(uploads.size).toBe(0);

  // Retrying one takes up all five. They are set back to waiting before the first is sent, or the
  // check for missing room would stop them again.
  store.retry(store.items[3]!);
  for (const content of contents) await answer(content);
  expect(task.attachment).toEqual(['https://old', ...contents.map((content) => `https://${content}`)]);
});

test('the pictures of a form follow its record, also after a restart; those of a form that was left go', async () => {
  const [sent, left] = [newObjectId(), newObjectId()].map((oid) => ({
    userId: user._id,
    type: UploadType.suggestion,
    oid,
  }));
  store.add(sent!, [photo('a')]);
  store.add(left!, [photo('b')]);
  await vi.waitFor(() => expect(uploads.size).toBe(2));
  const feedback = SharedCommon.realm!.write(() =>
    createModel(Suggestion, { _id: sent!.oid, content: '看图', toService: true, toClient: false }),
  );
  store = startStore();
  // The new store knows the owner only from the file names. One id now has a suggestion and goes
  // on. The other has none, which for a form means it was left, so its file is deleted.
  await store.resume(user._id);
  await answer('a');
  expect(feedback.attachment).toEqual(['https://a']);
  expect(store.items).toEqual([]);
  expect(await memory.files.list(`/documents/pending_pictures/${user._id}`)).toEqual([]);
});

test('a picture that is removed while it uploads does not come back', async () => {
  store.add(owner, [photo('a')]);
  await vi.waitFor(() => expect(uploads.size).toBe(1));
  store.remove(store.items[0]!);
  // The upload still completes, but the item is no longer in the list, and `#send` delivers only
  // what is.
  await answer('a');
  expect(task.attachment).toEqual(['https://old']);
  store = startStore();
  await store.resume(user._id);
  expect(store.items).toEqual([]);
});

test('photos that are removed before the device has kept them go without a word', async () => {
  const shown = toastStore.toasts.length;
  store.add(owner, ['a', 'b', 'c'].map(photo));
  // Runs right after `add`, before "b" has been written. Should its photo be unreadable by then,
  // `#prepare` leaves it out of the message, as it is no longer in the list.
  store.remove(store.items[1]!);
  for (const content of ['a', 'c']) await answer(content);
  expect(task.attachment).toEqual(['https://old', 'https://a', 'https://c']);
  expect(toastStore.toasts.slice(shown)).toEqual([]);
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
  // The upload succeeds, but `changePictures` refuses while another account is signed in. The item
  // keeps its address, and the next `resume` delivers it without a second upload.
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
  await answer('a', 'refused');
  await answer('a');
  expect(successor.attachment).toEqual(['https://old', 'https://a']);
  store = startStore();
  await store.resume(user._id);
  await answer('b');
  expect(successor.attachment).toEqual(['https://old', 'https://a', 'https://b']);
  expect(task.attachment).toEqual(['https://old']);
  expect(await memory.files.list('/documents/pending_pictures/' + user._id)).toEqual([]);
});

test('a picture for a task that went with its list stands beside what else the user wrote there', async () => {
  store.add(owner, [photo('a')]);
  // `findRecord` looks under this derived id once the task itself is gone. The copy exists
  // already, so it only gains the new picture and not the old address.
  const kept = addTask(null, { _id: idOfOwn(task._id, user._id) });
  SharedCommon.realm!.write(() => SharedCommon.realm!.delete(task));
  await answer('a');
  expect(kept.attachment).toEqual(['https://a']);
});

test.each([
  ['was sent', () => {}],
  ['had still to be sent', () => giveWay(task)],
])('a picture alone keeps a task that %s when its list was lost', async (_, settle) => {
  const realm = SharedCommon.realm!;
  store.add(owner, [photo('a')]);
  realm.write(() => {
    settle();
    realm.delete(task);
  });
  // Neither the task nor a copy can be found now. The copy is made from the record that the item
  // has held since the choice, which is why the old address comes along.
  await answer('a');
  expect(activeObjects(realm, Task).items).toMatchObject([
    { _id: idOfOwn(owner.oid, user._id), attachment: ['https://old', 'https://a'] },
  ]);
  expect(toastStore.toasts.at(-1)).toMatchObject({ title: '清单已被删除或移除' });
});

test.each([
  ['while it uploads', ['choose', 'hear']],
  ['while it is chosen', ['hear', 'choose']],
])('a picture outlives an earlier deletion that the device hears of %s', async (_, steps) => {
  const realm = SharedCommon.realm!;
  // One millisecond after the task's last change. The pause below makes the choice of the photo
  // later than the deletion, so the choice must win in either order.
  const updatedAt = new Date(task.updatedAt!.getTime() + 1).toISOString();
  const deletion = { _id: task._id, docStatus: DOC_STATUS.SOFT_DELETE, updatedAt, changeTimes: {} };
  await new Promise((resolve) => setTimeout(resolve, 5));
  for (const step of steps) {
    if (step === 'choose') store.add(owner, [photo('a')]);
    else realm.write(() => processDownloadedModelData(realm, Task.modelName, [deletion]));
  }
  await answer('a');
  expect(task).toMatchObject({ docStatus: DOC_STATUS.NORMAL, attachment: ['https://old', 'https://a'] });
});

test.each([
  ['a full device', new Error('full'), '设备存储空间不足'],
  ['a private window of Safari', new DOMException('', 'UnknownError'), '图片上传完成前，请勿关闭应用'],
])('%s uploads too, and tells why the app must stay open', async (_, failure, title) => {
  // The photo is uploaded from an object URL instead. Saving fails again after drawing, but only
  // the first failure is told. `memory` is new for each test, so the replaced method does not
  // outlast this one.
  memory.files.writeBlob = () => Promise.reject(failure);
  store.add(owner, [photo('a')]);
  await answer('a');
  expect(task.attachment).toEqual(['https://old', 'https://a']);
  expect(toastStore.toasts.at(-1)).toMatchObject({ title });
});
