/*
 * Checks which keys a drag writes and the order that follows from them. A case adds lists with
 * known keys, plays a drag through the position list and drop sorting of the drag code, and hands
 * the result to updateTaskListSorted. Titles and keys are then read back from the database, so the
 * expectations hold for what was stored. openTestRealm runs before each case, which therefore has
 * to add its own lists.
 */
import { beforeEach, expect, test } from 'vitest';
import { toJSONPure } from '#core/records/plainData.ts';
import { activeObjects, createModel, deleteModel } from '#core/records/recordLayer.ts';
import { createEasyTaskListDoc, queryEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { makePositionList } from '#tasklist/drag/makePositionList.ts';
import { sortHomeTasks } from '#tasklist/drag/sortHomeTasks.ts';
import { taskListSort, updateTaskListSorted } from './listOrder.ts';

beforeEach(openTestRealm);

/**
 * Without a date the lists are equally old, so age decides nothing between them. A null key lets
 * the creation time stand in for it.
 */
const addList = (title: string, sorted: number | null, createdAt = new Date(0)) =>
  currentOwner().realm.write(() => createEasyTaskListDoc({ _id: newObjectId(), title, sorted, createdAt }));

const inOrder = () => [...activeObjects(currentOwner().realm, TaskCategory)].toSorted(taskListSort);
const shown = () => inOrder().map(({ title, sorted }) => `${title} ${sorted}`);

/** Drags the list at `from` to the place of the one at `to`; some are deleted while the finger is still down. */
function drop(from: number, to: number, deleted: readonly string[] = []): string[] {
  const { positionList } = makePositionList({
    list: inOrder().map((list) => toJSONPure(list)),
    initTop: 0,
    containerHeight: 0,
    getInfo: ({ _id }) => ({ id: _id, key: _id, height: 44, isIgnore: false }),
  });
  // The positions hold plain copies made before the deletion, so titles and ids can still be read
  // here. sortHomeTasks gets the deleted ones too, just as a drag that began before the sync
  // would.
  const gone = positionList.filter(({ data }) => deleted.includes(data.title));
  currentOwner().realm.write(() => gone.forEach(({ id }) => deleteModel(queryEasyTaskListDoc(id))));
  const refusals: string[] = [];
  updateTaskListSorted(sortHomeTasks(positionList, from, to)!, (message) => refusals.push(message));
  return refusals;
}

// Both twin and old stand at 1000, one by its key and the other by its creation time; twin was
// created at 500 and so comes first. Plain copies must sort the same way as live lists.
test('lists stand by their keys; one without a key has the time of its creation', () => {
  addList('new', null, new Date(3000));
  addList('old', null, new Date(1000));
  addList('twin', 1000, new Date(500));
  addList('dragged', 9);
  const byTitle = ['dragged', 'twin', 'old', 'new'];
  expect(inOrder().map(({ title }) => title)).toEqual(byTitle);
  const copies = [...activeObjects(currentOwner().realm, TaskCategory)].map((list) => toJSONPure(list));
  expect(copies.toSorted(taskListSort).map(({ title }) => title)).toEqual(byTitle);
});

// Between two neighbours the key is halfway: D between 10 and 20 gets 15. At an end, a span of
// 2000 is laid beside the only neighbour: -1990 to 10 has its middle at -990, and 40 to 2040 at
// 1040.
test.each([
  ['up', 3, 1, ['A 10', 'D 15', 'B 20', 'C 30']],
  ['to the top', 3, 0, ['D -990', 'A 10', 'B 20', 'C 30']],
  ['down', 0, 2, ['B 20', 'C 30', 'A 35', 'D 40']],
  ['to the end', 0, 3, ['B 20', 'C 30', 'D 40', 'A 1040']],
])('a list dragged %s', (_, from, to, expected) => {
  ['A', 'B', 'C', 'D'].forEach((title, index) => addList(title, (index + 1) * 10));
  expect(drop(from, to)).toEqual([]);
  expect(shown()).toEqual(expected);
});

// Neighbouring keys differ by 1, so private neighbours are moved along until there is room or a
// shared list stops them. In the third case A takes B and C with it, between family 2 and team 5,
// in steps of 0.75. A is older than family, so rounding up gives 3, 4 and 5, and C precedes team
// by age. In the fourth, new is younger than family, and rounding down gives 2, 3 and 4.
test.each([
  ['above a shared one', 5, 1, ['A -1998', 'new -998', 'family 2', 'B 3', 'C 4', 'team 5']],
  ['below a shared one', 0, 4, ['family 2', 'B 3', 'C 4', 'team 5', 'A 1005', 'new 2005']],
  ['between shared ones that are newer', 0, 1, ['family 2', 'A 3', 'B 4', 'C 5', 'team 5', 'new 6']],
  ['between shared ones that are older', 5, 2, ['A 1', 'family 2', 'new 2', 'B 3', 'C 4', 'team 5']],
])('where no room is left, a list dragged %s moves private ones alone', (_, from, to, expected) => {
  ['A', 'family', 'B', 'C', 'team', 'new'].forEach((title, index) => {
    const { _id: categoryId } = addList(title, index + 1, new Date(index));
    // The second member, with the status Joined beside the creator, is what makes family and team
    // shared.
    const statuses = ['family', 'team'].includes(title) ? [0, 2] : [0];
    currentOwner().realm.write(() => {
      for (const status of statuses)
        createModel(ListMember, { _id: newObjectId(), userid: newObjectId(), categoryId, status });
    });
  });
  drop(from, to);
  expect(shown()).toEqual(expected);
});

// With B gone, D lands between A 10 and C 30, hence 20. When the dragged list itself is gone, the
// drop is refused and the keys stay as they were.
test('lists that a sync deletes during the drag don’t keep the others from their places', () => {
  ['A', 'B', 'C', 'D'].forEach((title, index) => addList(title, (index + 1) * 10));
  expect(drop(3, 2, ['B'])).toEqual([]);
  expect(shown()).toEqual(['A 10', 'D 20', 'C 30']);
  expect(drop(2, 0, ['C'])).toEqual(['拖拽失败']);
  expect(shown()).toEqual(['A 10', 'D 20']);
});
