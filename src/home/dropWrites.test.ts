/*
 * Drives drops on a single day from the pointer's position to the stored order and compares the
 * result with the titles the day then shows. The rows come from the same list and position code
 * that the drag uses, so the hover calculation, the placement and the write are checked together.
 * A table covers the hover calculation alone, and the last test covers refusals, which must give a
 * reason and leave the next day empty.
 */
import { expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { Task } from '#core/schema/Task.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { contentYOf, nextHover } from '#tasklist/drag/ListsDrag.ts';
import { makePositionList } from '#tasklist/drag/makePositionList.ts';
import { makePositionInfoFromWeekTask } from '#tasklist/drag/positionInfo.ts';
import { sortTasksOneDay, updateSameDayTaskSorted, updateTaskInDateFirst } from './dropWrites.ts';

const DAY = '2025-03-20';

const engine = setUpTasks('2025-03-07 08:00');

const rowsOn = (day: string) =>
  makePositionList({
    list: shownDays([day], { task_result: activeObjects(engine.realm, Task) })[0]!.tasks,
    initTop: 0,
    marginTop: 0,
    getInfo: makePositionInfoFromWeekTask,
    containerHeight: 0,
  }).positionList;
const titlesOn = (day: string) => rowsOn(day).map(({ data }) => data.title);

test('500 random drops land where the screen showed the gap', () => {
  let seed = 7;
  // A fixed seed makes each run repeatable, so a failing run number can be replayed. The product
  // stays below 2 to the power of 53 and is therefore exact. The first step gives 7 * 48271 =
  // 337897, and random(1000) then returns 897.
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  for (const title of ['晨跑', '背单词'])
    addSeries('2025-03-07 08:30', { repeat: RepeatType.Daily }, { title });
  for (const clock of ['', ' 09:00', ' 14:00']) {
    for (const status of [null, 1, 1, 1, 2, 3]) {
      addTask(DAY + clock, { title: `${clock} ${status} ${random(1000)}`, status });
    }
  }
  let moves = 0;
  for (let run = 0; run < 500; run += 1) {
    const rows = rowsOn(DAY);
    const mask = rows.map(({ isIgnore }) => Number(isIgnore));
    const movable = rows.filter(({ isIgnore }) => !isIgnore);
    const { index, top, height } = movable[random(movable.length)]!;
    const [travel, scrolled] = [random(800) - 400, random(200)];
    const contentY = contentYOf(top + height / 2, travel, scrolled, 100);
    const to = nextHover(contentY, index, 0, [0, -1][random(2)]!, mask, height);
    const titles = titlesOn(DAY);
    // The row is taken out before it is put back, so `to` counts places in the list without it: b
    // moved from 1 to 3 in a, b, c, d gives a, c, d, b.
    const expected = titles.toSpliced(index, 1).toSpliced(to, 0, titles[index]!);
    updateSameDayTaskSorted(sortTasksOneDay(rows, index, to)!, (message) => expect.fail(message));
    expect(titlesOn(DAY), `run ${run} from ${index} to ${to}`).toEqual(expected);
    if (to !== index) moves += 1;
  }
  // Without this the test would also pass if nearly every drop stayed where it began.
  expect(moves).toBeGreaterThan(300);
});

// Row 1 of four is dragged. A 1 in the mask is a row that cannot be passed, so with only the last
// one marked the furthest place is 2. Over another list the row keeps its own place, 1.
test.each([
  ['its own list', 0, [0, 0, 0, 1], 2],
  ['no list', -1, [0, 0, 0, 1], 2],
  ['another list', 2, [0, 0, 0, 1], 1],
  ['its own list, which has only finished tasks', 0, [1, 1, 1, 1], 1],
])('a row dragged far down over %s', (_, activeBarrier, mask, place) =>
  expect(nextHover(900, 1, 0, activeBarrier, mask, 24)).toBe(place),
);

test('a drop that is refused says why and changes nothing', () => {
  const task = addTask(`${DAY} 09:00`);
  const [row] = rowsOn(DAY);
  const refusals: string[] = [];
  const onFail = (message: string) => refusals.push(message);
  runWrite(() => updateTaskDoc(task, { time: null }));
  // The month counts from 0, so this is 21 March, the day after DAY.
  updateTaskInDateFirst(row!, new Date(2025, 2, 21), onFail);
  TaskService.delete(toTaskRef(task));
  updateTaskInDateFirst(row!, new Date(2025, 2, 21), onFail);
  updateSameDayTaskSorted({ draggerItem: row!, placement: null }, onFail);
  expect(refusals).toEqual(['拖拽的任务没有具体时间', '拖拽失败', '拖拽失败']);
  expect(titlesOn('2025-03-21')).toEqual([]);
});
