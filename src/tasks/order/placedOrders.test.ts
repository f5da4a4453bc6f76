import { afterEach, beforeEach, expect, test } from 'vitest';
import { createModel } from '#core/records/recordLayer.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import type { Task } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, shownOn } from '#tasks/testing/taskFixtures.ts';
import { taskOrderStore } from './taskOrderStore.ts';
import { setCreatedOrderAsc, sortTasks } from './taskSort.ts';

const TODAY = '2025-03-07';
const engine = setUpTasks(`${TODAY} 08:00`);
beforeEach(() => taskOrderStore.initialize(engine.preference));
afterEach(() => setCreatedOrderAsc(false));

let created = 0;
const add = (title: string, when: string | null, categoryId: string | null = null) =>
  addTask(when, { title, categoryId, createdAt: new Date(2025, 2, 1, 0, 0, ++created) });
const titles = (tasks: readonly { title?: string | null }[]) => tasks.map(({ title }) => title).join(' ');
const toTop = (task: Task, others: Task[]) =>
  TaskService.reorder(toTaskRef(task), { groupItems: sortTasks(others), insertIndex: 0 });

test('what was put in order by hand stays so with each choice for new tasks, and only new ones go elsewhere', () => {
  const inbox = ['a', 'b', 'c', 'd'].map((title) => add(title, null));
  toTop(inbox[1]!, inbox);
  expect(titles(sortTasks(inbox))).toBe('b d c a');
  taskOrderStore.setCreatedAsc(true);
  expect(titles(sortTasks(inbox))).toBe('b d c a');
  inbox.push(add('e', null));
  expect(titles(sortTasks(inbox))).toBe('b d c a e');
  toTop(inbox[3]!, inbox);
  taskOrderStore.setCreatedAsc(false);
  inbox.push(add('f', null));
  expect(titles(sortTasks(inbox))).toBe('f d b c a e');
});

test('days of series keep their place among the tasks of a day', () => {
  const [first, last] = [add('a', TODAY), add('b', TODAY)];
  for (const title of ['run', 'read']) addSeries('2025-03-01', { repeat: 1 }, { title });
  toTop(first, [last]);
  const before = titles(shownOn([TODAY])[0]!);
  taskOrderStore.setCreatedAsc(true);
  expect(titles(shownOn([TODAY])[0]!)).toBe(before);
});

test('a list in which nobody dragged turns round, and so does one that others see too: it keeps its ranks', () => {
  const untouched = ['a', 'b', 'c'].map((title) => add(title, null, 'untouched'));
  const shared = ['a', 'b', 'c'].map((title) => add(title, null, 'shared'));
  engine.realm.write(() => {
    for (const status of [0, 2])
      createModel(ListMember, { _id: newObjectId(), userid: newObjectId(), categoryId: 'shared', status });
  });
  toTop(shared[0]!, shared);
  const ranks = shared.map(({ sortRank }) => sortRank);
  taskOrderStore.setCreatedAsc(true);
  expect(titles(sortTasks(untouched))).toBe('a b c');
  expect(shared.map(({ sortRank }) => sortRank)).toEqual(ranks);
});
