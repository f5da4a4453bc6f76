import { describe, expect, test } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects, createModel } from '#core/records/recordLayer.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { Task } from '#core/schema/Task.ts';
import { User } from '#core/schema/User.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask, shownOn, storedTasks } from '#tasks/testing/taskFixtures.ts';
import { cleanTimeAndReminder, deleteOneTask, updateTaskStatusPure, updateTimeOnly } from './changeTask.ts';
import { dateRecordsOf } from './dateRecords.ts';
import { updateTaskAndDeriveTasks } from './derivedTasks.ts';
import { canMoveFromSharedList, updateRealTaskCategory } from './listMoves.ts';

const DAILY = { repeat: RepeatType.Daily };
const TEN_MINUTES_BEFORE = { type: 1, data: 10 };

const setup = setUpTasks('2025-03-07 08:00');

const addList = (fields: { type?: number; mainListId?: string } = {}) =>
  runWrite(() => toJSONPure(createEasyTaskListDoc({ _id: newObjectId(), title: '工作', ...fields })));

describe('a change of a series', () => {
  test('reaches the master and every occurrence, that of a plain task only itself', () => {
    const plain = addTask('2025-03-07');
    const { first, master } = addSeries('2025-03-07', DAILY);
    runWrite(() => {
      updateTaskStatusPure(first, 2);
      updateTaskAndDeriveTasks({ task: first, taskObj: { title: '游泳' } });
    });
    expect(shownOn(['2025-03-07', '2025-03-08', '2025-03-20']).flat()).toMatchObject([
      { title: plain.title },
      { title: '游泳', status: 2 },
      { title: '游泳' },
      { title: '游泳', isVirtual: true },
    ]);
    expect(master.title).toBe('游泳');
  });

  test('moves it into a list with its rule and days, and writes those only once', () => {
    const list = addList();
    const subList = addList({ type: 1, mainListId: list._id });
    const { first, rule, master } = addSeries('2025-03-07', DAILY);
    const move = () => runWrite(() => updateRealTaskCategory(first, subList));
    move();
    const place = { categoryId: list._id, subCategoryId: subList._id };
    const days = dateRecordsOf(rule._id);
    expect([first, master, rule, ...days]).toMatchObject(Array(7).fill(place));
    const stamps = [rule, ...days].map(({ updatedAt }) => updatedAt);
    move();
    expect([rule, ...days].map(({ updatedAt }) => updatedAt)).toEqual(stamps);
  });
});

test('a task that leaves its list for the inbox belongs to the one who moved it', () => {
  const other = runWrite(() => setup.realm.create(User, { ...toJSONPure(setup.user), _id: newObjectId() }));
  const inList = addTask(null, { categoryId: addList()._id, createdBy: other });
  const inInbox = addTask(null, { createdBy: other });
  runWrite(() => [inList, inInbox].forEach((task) => updateRealTaskCategory(task, null)));
  expect(inList).toMatchObject({ categoryId: null, createdBy: setup.user });
  expect(inInbox.createdBy).toBe(other);
});

test('a series of somebody else that comes to the inbox still shows all its days', () => {
  const other = runWrite(() => setup.realm.create(User, { ...toJSONPure(setup.user), _id: newObjectId() }));
  const { first } = addSeries('2025-03-07', DAILY, { categoryId: addList()._id, createdBy: other });
  runWrite(() => updateRealTaskCategory(first, null));
  const days = shownDays(['2025-03-07', '2025-03-20'], { task_result: activeObjects(setup.realm, Task) });
  expect(days.map(({ tasks }) => tasks.length)).toEqual([1, 1]);
});

test('a task stays in its shared list and the sub-lists of that', () => {
  const [own, shared, elsewhere] = [addList(), addList(), addList()];
  const join = (status: number) =>
    runWrite(() =>
      createModel(ListMember, { _id: newObjectId(), userid: newObjectId(), categoryId: shared._id, status }),
    );
  const task = addTask(null, { categoryId: shared._id });
  const targets = {
    list: shared,
    subList: addList({ type: 1, mainListId: shared._id }),
    otherList: elsewhere,
    otherSubList: addList({ type: 1, mainListId: elsewhere._id }),
    lostSubList: addList({ type: 1, mainListId: newObjectId() }),
    inbox: null,
  };
  const allowed = (moved: Task) =>
    Object.entries(targets).flatMap(([name, target]) => (canMoveFromSharedList(moved, target) ? [name] : []));
  join(0);
  join(1);
  expect(allowed(task)).toHaveLength(6);
  join(2);
  expect(allowed(task)).toEqual(['list', 'subList']);
  expect(allowed(addTask(null, { categoryId: own._id }))).toHaveLength(6);
});

test('an occurrence without a date leaves its series, and its day stays empty', () => {
  const { first, master } = addSeries('2025-03-07 09:00', DAILY);
  runWrite(() => cleanTimeAndReminder(setup.realm, first));
  expect(first).toMatchObject({
    recurringTaskId: null,
    generatedAt: null,
    repeat: 0,
    time: null,
    isWhole: true,
  });
  expect(shownOn(['2025-03-07', '2025-03-08']).map((tasks) => tasks.length)).toEqual([0, 1]);
  runWrite(() => cleanTimeAndReminder(setup.realm, master));
  expect(master.recurringTaskId).not.toBeNull();
  expect(storedTasks()).toHaveLength(4);
});

test('reopening a task reopens its check items, abandoning it leaves them', () => {
  const item = { title: '热身', createdAt: new Date(), updatedAt: new Date() };
  const task = addTask(null, {
    subTasks: [
      { ...item, subId: 'a', status: 1 },
      { ...item, subId: 'b', status: 2 },
    ],
  });
  const itemsAfter = (status: number) => {
    runWrite(() => updateTaskStatusPure(task, status));
    return task.subTasks.map((item) => item.status);
  };
  expect([3, 2, 3, 1].map(itemsAfter)).toEqual([
    [1, 2],
    [2, 2],
    [2, 2],
    [1, 1],
  ]);
});

test('the notification follows the task: its time, its end, its return, its deletion', async () => {
  const task = addTask('2025-03-07 09:00', { reminderConfig: TEN_MINUTES_BEFORE });
  const ringsAfter = async (change: () => void) => {
    runWrite(change);
    return (await setup.rings()).get(task._id);
  };
  expect((await setup.rings()).get(task._id)).toEqual(new Date(2025, 2, 7, 8, 50));
  const noon = new Date(2025, 2, 8, 12);
  const tenToNoon = new Date(2025, 2, 8, 11, 50);
  expect(await ringsAfter(() => updateTimeOnly(setup.realm, task, noon))).toEqual(tenToNoon);
  expect(await ringsAfter(() => updateTaskStatusPure(task, 3))).toBeUndefined();
  expect(await ringsAfter(() => updateTaskStatusPure(task, 1))).toEqual(tenToNoon);
  expect(await ringsAfter(() => deleteOneTask(setup.realm, task))).toBeUndefined();
});

test('a series rings for its stored occurrences, never for its master', async () => {
  const { master } = addSeries('2025-03-07 09:00', DAILY, { reminderConfig: TEN_MINUTES_BEFORE });
  const rings = await setup.rings();
  expect(rings.size).toBe(4);
  expect(rings.has(master._id)).toBe(false);
});
