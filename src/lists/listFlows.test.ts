/*
 * Drives the flows that add and rename lists through the real sheet store, with no component
 * drawn: a test opens the sheet by a flow, submits a text as the user would, and then looks at the
 * sheet, the toasts and the stored list. Server and sync are stubs. The sheet, its motion and the
 * toasts are shared by all tests, so each test has to leave them closed and empty.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { deleteModel } from '#core/records/recordLayer.ts';
import {
  createEasyTaskListDoc,
  queryEasyTaskListDoc,
  updateEasyTaskListDoc,
} from '#core/records/taskListDocs.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { SheetMotion } from '#platform/screen/layers/SheetMotion.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { easyTaskListModalStore as sheet } from '#ui/overlays/easyTaskListModalStore.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { toAddCategoryList, toAddSubCategoryList, toModifyCategoryList } from './listFlows.ts';

let realm: TestRealm['realm'];
let list: TaskCategory;
const motion = new SheetMotion();
sheet.attach(motion);
/**
 * Any phase but hidden counts as open, so a sheet that is still moving does too.
 */
const isOpen = () => motion.phase.current() !== 'hidden';
const fetch = vi.fn<(address: string, request: RequestInit) => Promise<Response>>();
const sync = vi.spyOn(syncHandler, 'sync').mockResolvedValue();
const toasts = () => toastStore.toasts.map(({ title }) => title);

beforeEach(async () => {
  device.fill(createMemoryDevice());
  ({ realm } = await openTestRealm());
  list = realm.write(() => createEasyTaskListDoc({ _id: newObjectId(), title: '装修' }));
  fillSession(() => 'user');
  vi.stubGlobal('fetch', fetch);
  // Only setTimeout is faked, so promises go on as usual, while timeouts wait for an advance that
  // no test makes.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
});

afterEach(() => {
  // A test may end with its sheet open, and the next one would then start with it.
  void sheet.hide();
  for (const { id } of toastStore.toasts) toastStore.forget(id);
  // Forgets the calls but keeps the stub, so no real sync starts and the counts begin at zero.
  sync.mockClear();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('without a network the sheet stays open and says so; the next try may succeed', async () => {
  toAddCategoryList();
  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await sheet.submit('新清单');
  // The failed try starts no sync, since the server is not known to have made anything.
  expect([isOpen(), toasts(), sync.mock.calls]).toEqual([true, ['网络异常，请稍后重试'], []]);

  fetch.mockResolvedValueOnce(Response.json({ statusCode: '10000', message: '', data: {} }));
  await sheet.submit(' 新清单');
  // Nothing in this file clears the calls of fetch, so taking the first two relies on this test
  // being the first to send any.
  const [first, second] = fetch.mock.calls.map(([, { body }]) => JSON.parse(body as string));
  // By its id the server knows the list when only the first answer was lost.
  expect(first).toEqual({ listId: expect.any(String), title: '新清单' });
  // The second try repeats the listId of the first, and the title goes out as typed, with its
  // leading space.
  expect(second).toEqual({ ...first, title: ' 新清单' });
  expect([isOpen(), toasts().at(-1), sync.mock.calls.length]).toEqual([false, '创建成功', 1]);
});

test('a request that ends late does not close the sheet that was opened since', async () => {
  // Lets the test decide when the server answers.
  const answer = Promise.withResolvers<Response>();
  fetch.mockReturnValueOnce(answer.promise);
  toAddCategoryList();
  // Not awaited: the other sheet has to open while this request is still under way.
  const first = sheet.submit('新清单');
  toAddSubCategoryList(list);
  answer.resolve(Response.json({ statusCode: '10000', message: '' }));
  await first;
  // The title shows that it is the second sheet that stayed, not the first one left open.
  expect([isOpen(), sheet.request?.navTitle]).toEqual([true, '添加分类']);
});

test('a list is renamed as it is at submit; one that has gone is reported', async () => {
  toModifyCategoryList(list);
  expect(sheet.request).toMatchObject({ title: '装修', maxLength: 60 });
  // Nobody would see such a name.
  await sheet.submit('  ');
  // A text of spaces alone changes nothing and leaves the sheet open for another try.
  expect([isOpen(), list.title, toasts()]).toEqual([true, '装修', ['还没有输入内容哦!']]);
  await sheet.submit('新家');
  expect([isOpen(), list.title, list.syncInfo?.status]).toEqual([false, '新家', 0]);

  toModifyCategoryList(list);
  // The sheet was opened at 新家 and the list renamed to 老家 behind it. Submitting 新家, the text it
  // opened with, is no change by the user and must not undo the newer name.
  realm.write(() => updateEasyTaskListDoc(list, { title: '老家' }));
  await sheet.submit('新家');
  expect([isOpen(), list.title]).toEqual([false, '老家']);

  toModifyCategoryList(list);
  // The deleted object can still be read, which is why its title is compared below. It keeps 老家,
  // and the sheet stays open with the message.
  realm.write(() => deleteModel(list));
  await sheet.submit('旧家');
  expect([isOpen(), list.title, toasts().at(-1)]).toEqual([true, '老家', '清单不存在']);
  // Closed first, or the check below would see the earlier sheet: for a list that has gone, the
  // flow opens none.
  void sheet.hide();
  toModifyCategoryList(list);
  expect(isOpen()).toBe(false);
});

test('a sub-list names its list and exists when the callback runs', async () => {
  const found: (TaskCategory | null)[] = [];
  // The lookup happens inside the callback, so a sub-list stored any later would be found as null.
  toAddSubCategoryList(list, (id) => found.push(queryEasyTaskListDoc(id)));
  await sheet.submit('硬装');
  expect(found).toMatchObject([{ title: '硬装', type: 1, mainListId: list._id }]);
  expect(isOpen()).toBe(false);
});
