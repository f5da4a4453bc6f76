/*
 * Runs the developers' generators against the task test set-up, with 2025-06-15 08:00 as the time.
 * Each test calls a generator and then checks its counts, the stored rows or both. The expected
 * numbers come from the fixed lists inside the generators, so a change to those lists has to be
 * followed here.
 */
import { expect, test } from 'vitest';
import { formatDateToYMD } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { findAnchors } from './anchorDates.ts';
import { createManyTasks } from './createManyTasks.ts';
import { createRepeatGroup, customGroups, standardGroups } from './repeatGroups.ts';
import { generateTestDiaries } from './testDiaries.ts';

setUpTasks('2025-06-15 08:00');

test('diaries fill the days that have none', () => {
  // Of twenty entries two lie 730 days back, so the second of them is skipped. The next run finds
  // all twenty days taken.
  expect(generateTestDiaries()).toEqual({ created: 19, skipped: 1 });
  expect(generateTestDiaries()).toEqual({ created: 0, skipped: 20 });
});

test('a day gets a thousand tasks, the first one on top', () => {
  createManyTasks(new Date(2025, 1, 28));
  const tasks = activeObjects(currentOwner().realm, Task).items;
  expect(tasks).toHaveLength(1000);
  // Number 1 gets `base + 999` and number 1000 gets `base`, so descending order puts 0001 first.
  const ranked = tasks.toSorted((a, b) => b.sortCreatedAt! - a.sortCreatedAt!);
  expect(ranked[0]!.title).toBe('02-28 任务 0001');
  expect(ranked.at(-1)!.title).toBe('02-28 任务 1000');
});

test('all kinds of repeat begin on their days', () => {
  const days = findAnchors(new Date());
  const counts = [...standardGroups, ...customGroups].map((group) => createRepeatGroup(group, days));
  // Three series for each anchor: 1, 4, 6 and 4 anchors, then workday, Ebbinghaus and ten custom
  // groups with one each. That is 45 + 36 = 81.
  expect(counts).toEqual([3, 12, 18, 12, ...Array<number>(12).fill(3)]);
  const rules = activeObjects(currentOwner().realm, RecurringTask).items;
  expect(rules).toHaveLength(81);
  const starts = new Map(rules.map(({ task, startDate }) => [task!.title, formatDateToYMD(startDate)]));
  expect(starts.get('闰29.全.0229')).toBe('2024-02-29');
  expect(starts.get('c2月28.23.0601')).toBe('2025-06-01');
  expect(starts.get('日.01.0608')).toBe('2025-06-08');
});
