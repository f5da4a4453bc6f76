/*
 * Checks the wording of the question that `askAboutList` leaves in a `DialogStore`, without
 * rendering a dialog. The single test builds up its records in stages: bare lists, then tasks,
 * then members. Each stage keeps what the earlier ones wrote, so the order of the expectations
 * matters.
 */
import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { createModel } from '#core/records/recordLayer.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { SUB_LIST } from '#core/schema/TaskCategory.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { DialogStore } from '#services/dialogs/DialogStore.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { askAboutList } from './askAboutList.ts';
import { MemberStatus } from './listMembers.ts';

const engine = setUpTasks('2025-03-07 08:00');

test('the question says what goes with a list, and that a sub-list takes nothing along', () => {
  const { realm } = engine;
  const dialogStore = new DialogStore();
  const addList = (title: string, fields = {}) =>
    realm.write(() => createEasyTaskListDoc({ _id: newObjectId(), title, ...fields }));
  // Reads the text right after asking, so the question must be in the store by the time
  // `askAboutList` returns.
  const ask = (what: '删除清单' | '退出清单', list: { _id: string; title: string }) => {
    askAboutList(dialogStore, what, list, () => {});
    return dialogStore.content.detail;
  };
  const trip = addList('旅行');
  const packing = addList('行李', { type: SUB_LIST, mainListId: trip._id });
  expect(ask('删除清单', trip)).toBe('确定要删除清单:【旅行】吗？');

  // Both lie in the sub-list as well as its main list. The daily series counts as one, which makes
  // 2, and the sub-list's question still mentions neither.
  const place = { categoryId: trip._id, subCategoryId: packing._id };
  realm.write(() => addTask(null, place));
  addSeries('2025-03-07', { repeat: RepeatType.Daily }, place);
  expect(ask('删除清单', trip)).toBe('确定要删除清单:【旅行】吗？\n其中的2个任务会一起删除。');
  expect(ask('删除清单', packing)).toBe('确定要删除清单:【行李】吗？');

  realm.write(() => {
    for (const status of [MemberStatus.Creator, MemberStatus.Joined])
      createModel(ListMember, { _id: newObjectId(), userid: newObjectId(), categoryId: trip._id, status });
  });
  // Same 2 tasks, but now other members lose them too.
  expect(ask('删除清单', trip)).toBe(
    '确定要删除清单:【旅行】吗？\n其中的2个任务会一起删除，其他成员也会失去它们。',
  );
  expect(ask('退出清单', trip)).toBe('确定要退出清单:【旅行】吗？');
});
