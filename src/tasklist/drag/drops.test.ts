/*
 * Checks a drop in two stages: `sortHomeTasks` must describe it from row indexes alone, and
 * `updateTaskSorted` must then write it to stored tasks or refuse it with a message. The first
 * tables use plain objects laid out from short texts. The later tests open a realm before each
 * case and send real tasks through both stages with `dropAcross`, on a clock that stands still.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { snapshotAllTasks } from '#tasks/queries/TaskQuery.ts';
import {
  TASK_HEADER_EXPIRED,
  TASK_HEADER_FINISHED,
  TASK_HEADER_FUTURE,
  TASK_HEADER_TODAY,
} from '#tasks/order/sectionIds.ts';
import { fillRingingDevice } from '#tasks/testing/ringing.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { type DragSection, makePositionListFromSection } from './makePositionList.ts';
import { makePositionInfoFromTask } from './positionInfo.ts';
import { sortHomeTasks } from './sortHomeTasks.ts';
import { updateTaskSorted } from './updateTaskSorted.ts';

/** "X: x1 x2 -x3": a section with its rows, ignored ones with a dash. */
const layOut = (...sections: string[]) =>
  makePositionListFromSection({
    list: sections.map((text) => {
      // A text without rows would still give one row, with an empty id, since splitting '' yields
      // [''].
      const [key = '', rows = ''] = text.split(': ');
      return { key, data: rows.split(' ').map((name) => ({ _id: name, status: name[0] === '-' ? 2 : 1 })) };
    }),
    initTop: 0,
    width: 0,
    containerHeight: 0,
    getInfo: makePositionInfoFromTask,
  }).positionList;

const names = (rows: readonly { id: string }[]) => rows.map(({ id }) => id).join(' ');

// Indexes count headers and ignored rows: X 0, x1 1, x2 2, -x3 3, Y 4, y1 5, y2 6, Z 7, z1 8. So 5
// to 4 puts y1 above header Y, which is the end of X, while 1 to 4 puts x1 below it, at the start
// of Y.
test.each([
  [5, 1, 'x1 x2 Y', 'Y', 'X', 'x1 x2 at 0'],
  [5, 4, 'Y', 'Y', 'X', 'x1 x2 at 2'],
  [1, 5, 'x2 Y y1', 'X', 'Y', 'y1 y2 at 1'],
  [1, 4, 'x2 Y', 'X', 'Y', 'y1 y2 at 0'],
  [8, 5, 'y1 y2 Z', 'Z', 'Y', 'y1 y2 at 0'],
  [1, 2, 'x2', 'X', 'X', 'x2 at 1'],
  [5, 0, 'X x1 x2 Y', 'Y', null, ' at 0'],
])('a drop from %d to %d', (from, to, crossed, group, targetGroup, place) => {
  const drop = sortHomeTasks(layOut('X: x1 x2 -x3', 'Y: y1 y2', 'Z: z1'), from, to)!;
  expect(drop).toMatchObject({ isUpper: from > to, curGroup: group, targetGroup });
  expect(names(drop.crossItems)).toBe(crossed);
  // The group leaves out the dragged row and ignored ones: x1 dropped on x2 gives `x2 at 1`.
  const { groupItems, insertIndex } = drop.placement!;
  expect(`${groupItems.map(({ _id }) => _id).join(' ')} at ${insertIndex}`).toBe(place);
});

test.each([
  ['onto itself', 1, 1],
  ['onto an ignored row', 1, 3],
  ['of an ignored row', 3, 1],
  ['past the end', 1, 99],
])('no drop %s', (_, from, to) => expect(sortHomeTasks(layOut('X: x1 x2 -x3'), from, to)).toBeNull());

beforeEach(async () => {
  // Only `Date` is faked, so real timers still run during the asynchronous setup. Months count
  // from 0: this is 10 March, 8:00.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 10, 8) });
  await fillRingingDevice();
  await openTestRealm();
});
afterEach(() => vi.useRealTimers());

/** Drops the second section's task onto the header of the first, when `isUp`, or the other way round. */
function dropAcross(task: AnyTask, groups: [string, string], isUp = false): string | null {
  const [above, below] = groups;
  const list: DragSection<AnyTask>[] = [
    { key: 'top', data: [] },
    { key: above, data: isUp ? [] : [task] },
    { key: below, data: isUp ? [task] : [] },
  ];
  const { positionList } = makePositionListFromSection<AnyTask, DragSection<AnyTask>>({
    list,
    initTop: 0,
    width: 0,
    getInfo: makePositionInfoFromTask,
  });
  // Upwards, the task at 3 lands above its own header at 2, thus in the first section. Downwards,
  // it goes from 2 to below the header at 3.
  const drop = sortHomeTasks(positionList, isUp ? 3 : 2, isUp ? 2 : 3);
  let refusal: string | null = null;
  // Without a drop, as for an ignored task, the result is null too, so null alone doesn't prove a
  // write.
  if (drop) updateTaskSorted(drop, (message) => (refusal = message));
  return refusal;
}

test('a task that lands in another section belongs there', () => {
  const task = addTask('2025-03-12 09:30');
  expect(dropAcross(task, [TASK_HEADER_EXPIRED, TASK_HEADER_TODAY], true)).toBe(null);
  expect(task.time).toEqual(new Date(2025, 2, 9, 9, 30));
  // Finishing comes last: with status 2 the row would be ignored and couldn't be dragged again.
  expect(dropAcross(task, [TASK_HEADER_EXPIRED, TASK_HEADER_FINISHED])).toBe(null);
  expect(task.status).toBe(2);
});

const CANNOT_MOVE = '周期性任务不能修改日期';

// The day decides, not the hour: 23:00 today is accepted at 8:00. A missing time is refused
// upwards before the target section is looked at.
test.each([
  ['2025-03-12', TASK_HEADER_EXPIRED, true, CANNOT_MOVE],
  ['2025-03-12', TASK_HEADER_TODAY, true, CANNOT_MOVE],
  ['2025-03-10', TASK_HEADER_TODAY, true, null],
  ['2025-03-10 23:00', TASK_HEADER_TODAY, false, null],
  ['2025-03-10', TASK_HEADER_FUTURE, false, null],
  [null, TASK_HEADER_TODAY, true, '任务时间数据错误'],
])('a repeating task of %s into %s, upwards %s: %s', (when, target, isUp, refusal) => {
  const task = addTask(when, { repeat: RepeatType.Daily });
  const groups: [string, string] = isUp ? [target, 'other'] : ['other', target];
  const before = task.toPlain();
  expect(dropAcross(task, groups, isUp)).toBe(refusal);
  if (refusal) expect(task.toPlain()).toBe(before);
});

test('a master task and one that is gone are refused', () => {
  const groups: [string, string] = [TASK_HEADER_TODAY, TASK_HEADER_FUTURE];
  const master = addTask('2025-03-10');
  const gone = addTask('2025-03-10');
  // Taken before the write, so that the rows still count as draggable. The refusal must come from
  // `updateTaskSorted`, which looks up the stored record again.
  const shown = snapshotAllTasks([master, gone]);
  const { realm } = currentOwner();
  realm.write(() => {
    master.status = 9;
    realm.delete(gone);
  });
  for (const task of shown) expect(dropAcross(task, groups)).toBe('拖拽失败');
});
