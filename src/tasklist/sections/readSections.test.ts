/*
 * Checks how the tasks of a realm are split into sections, ordered and reused between reads.
 * Before each test the clock is set to a late hour of one fixed day and a realm is opened. The
 * tests then add tasks and either compare the sections as one string or compare the section
 * objects by identity.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { Remembered } from '#tasks/observers/Remembered.ts';
import { fillRingingDevice } from '#tasks/testing/ringing.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { readSections, tasksOf, type DatedSection, type ListScope } from './readSections.ts';

const LIST = newObjectId();
const SUB_LIST = newObjectId();

let setup: TestRealm;

beforeEach(async () => {
  // Only Date is faked, so real timers still run while the realm opens. Months count from 0, so 2
  // is March.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 10, 23) });
  await fillRingingDevice();
  setup = await openTestRealm();
});
afterEach(() => vi.useRealTimers());

/**
 * All calls of the returned function share one memory and one set of sections; without that there
 * would be nothing to reuse.
 */
const reader = (scope: ListScope = {}, today = '2025-03-10') => {
  const memory = new Remembered<readonly DatedSection[]>();
  const read = readSections(tasksOf(setup.realm, scope), today);
  return () => read(memory);
};
const shown = (scope?: ListScope, today?: string) =>
  reader(scope, today)()
    .map(({ title, data }) => `${title}: ${data.map((task) => task.title).join(' ')}`)
    .join(' | ');

test('tasks stand in the section of their date or state; those of series in none', () => {
  addTask('2025-03-10 08:00', { title: 'morning' });
  addTask('2025-03-10', { title: 'whole' });
  addTask('2025-03-09', { title: 'yesterday' });
  // Midnight already belongs to the new day: future at first, today once the day moves on.
  addTask('2025-03-11 00:00', { title: 'tomorrow' });
  addTask('2025-03-11', { title: 'done', status: 2 });
  // Overdue, yet its status keeps it out of the dated sections, which take unfinished tasks only.
  addTask('2025-03-09', { title: 'left', status: 3 });
  addTask(null, { title: 'some-day', status: null });
  addSeries('2025-03-10', { repeat: RepeatType.Daily });
  const others = '无日期: some-day | 已完成: done | 已放弃: left';
  expect(shown()).toBe(`已过期: yesterday | 今日: morning whole | 未来: tomorrow | ${others}`);
  expect(shown({}, '2025-03-11')).toBe(`已过期: yesterday morning whole | 今日: tomorrow | ${others}`);
});

test('a list shows all its tasks, one of its sub-lists, or what lies in none', () => {
  addTask(null, { title: 'inbox' });
  // The ranks run against the order of creation, so "sub plain" proves sorting by rank.
  addTask(null, { title: 'plain', categoryId: LIST, sortRank: 2 });
  addTask(null, { title: 'sub', categoryId: LIST, subCategoryId: SUB_LIST, sortRank: 1 });
  const scopes: ListScope[] = [
    {},
    { eid: LIST, isAll: true },
    { eid: LIST, subEid: null },
    { eid: LIST, subEid: SUB_LIST },
  ];
  expect(scopes.map((scope) => shown(scope))).toEqual([
    '无日期: inbox',
    '无日期: sub plain',
    '无日期: plain',
    '无日期: sub',
  ]);
});

test('a change leaves the other sections as they were', () => {
  const task = addTask('2025-03-10', { title: 'a' });
  addTask(null, { title: 'b' });
  const read = reader();
  const [today, later] = read();
  expect(read()).toBe(read());
  setup.realm.write(() => (task.title = 'c'));
  const after = read();
  // Identity counts here: the renamed task's section is a new object, the undated one the same
  // object.
  expect([after[0] === today, after[1] === later]).toEqual([false, true]);
});
