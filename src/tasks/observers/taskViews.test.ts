/*
 * Checks what the day lists show and when they are made anew. Tasks and series go into the
 * database of `setup`, the lists are read back through `shownDays`, and most checks compare them
 * as short strings of days and titles. Whether a day was left alone is judged by the identity of
 * its list, since screens rely on getting the same object. `TaskView` is tried without a
 * component, by calling `show` and `subscribe` directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { Task } from '#core/schema/Task.ts';
import { UserData } from '#core/schema/UserData.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { TaskScope } from '#tasks/queries/TaskQuery.ts';
import { materializeInTx } from '#tasks/resolveTask.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { taskOrderStore } from '#tasks/order/taskOrderStore.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import type { DayList } from './DayLists.ts';
import { findMonthLists, shownDays } from './findDayLists.ts';
import { TaskView } from './TaskView.ts';

/**
 * Monday to Sunday. The tests pick days by their place: index 6 is the 16th.
 */
const WEEK = [
  '2025-03-10',
  '2025-03-11',
  '2025-03-12',
  '2025-03-13',
  '2025-03-14',
  '2025-03-15',
  '2025-03-16',
];
const LIST = newObjectId();

const setup = setUpTasks('2025-03-10 08:00');
// The order store outlives a test, so the ascending order that the last test sets would otherwise
// reach those after it.
beforeEach(() => taskOrderStore.initialize(null));

const change = (task: Task, changes: Parameters<typeof updateTaskDoc>[1]) =>
  setup.realm.write(() => updateTaskDoc(task, changes));

const shown = (days: readonly string[], scope: Partial<TaskScope> = {}) =>
  shownDays(days, { task_result: activeObjects(setup.realm, Task), ...scope });

const week = (scope?: Partial<TaskScope>) => shown(WEEK, scope);

/**
 * `TaskView` takes another reading function for a change, so the view test needs this one constant
 * function.
 */
const readWeek = () => week();

/** The days that have another list after the act. */
function changedDays(act: () => void): string[] {
  // Compares objects, not contents: a list that was rebuilt with the same tasks counts as changed
  // too.
  const before = week();
  act();
  const after = week();
  return WEEK.filter((_, i) => before[i] !== after[i]).map((day) => day.slice(8));
}

/** "10 a b|12 c": the days that show something, with the titles. */
const titles = (lists: readonly DayList[]) =>
  lists
    .filter(({ tasks }) => tasks.length > 0)
    .map(({ day, tasks }) => [day.slice(8), ...tasks.map(({ title }) => title)].join(' '))
    .join('|');

describeInZones(() => {
  test('stored tasks and occurrences stand on their days in one order', () => {
    addSeries('2025-03-10 09:00', { repeat: RepeatType.Daily }, { title: 'run' });
    addTask('2025-03-14 23:59', { title: 'late' });
    addTask('2025-03-14 00:00', { title: 'early' });
    addTask('2025-03-14', { title: 'whole' });
    // On the 14th the timed tasks go by the clock, 00:00, 09:00, 23:59, and the whole-day one
    // comes last, so midnight is not taken for a whole day.
    expect(titles(week())).toBe('10 run|11 run|12 run|13 run|14 early run late whole|15 run|16 run');
  });
});

// In March both zones are four hours behind UTC, but in November New York is five behind. So 23:30
// there on the 10th is 00:30 on the 11th in Puerto Rico, and the weekly series moves from the
// 10th, 17th and 8th to the 11th, 18th and 9th. Comparing only the present offset would keep the
// old days.
test('after a journey the days are those of the new zone, also when its clocks show the same now', () => {
  vi.stubEnv('TZ', 'America/New_York');
  addTask('2025-11-10 23:30', { title: 'task' });
  addSeries('2025-11-10 23:45', { repeat: RepeatType.Weekly }, { title: 'run' });
  const days = ['2025-11-17', '2025-11-18', '2025-12-08', '2025-12-09'];
  const before = titles(shown(['2025-11-10', '2025-11-11', ...days]));
  vi.stubEnv('TZ', 'America/Puerto_Rico');
  const after = titles(shown(['2025-11-10', '2025-11-11', ...days]));
  // Comes before the check, so that a failure does not leave the later tests in this zone.
  vi.unstubAllEnvs();
  expect([before, after]).toEqual(['10 task run|17 run|08 run', '11 task run|18 run|09 run']);
});

test('a change gives another list only to the days that it touches', () => {
  const { master } = addSeries('2025-03-10 09:00', { repeat: RepeatType.Weekly }, { title: 'run' });
  const task = addTask('2025-03-12', { title: 'a' });
  expect(changedDays(() => {})).toEqual([]);
  expect(changedDays(() => change(task, { status: 2 }))).toEqual(['12']);
  // A move touches two days, the one it leaves and the one it reaches.
  expect(changedDays(() => change(task, { time: new Date(2025, 2, 14, 9), isWhole: false }))).toEqual([
    '12',
    '14',
  ]);
  // Occurrences take their title from the master: the 7th of April, four weeks on, shows the new
  // one.
  change(master, { title: 'walk' });
  expect(titles(shown(['2025-04-07']))).toBe('07 walk');
});

test('an occurrence that is stored shows once, as it was and as it changes', () => {
  addSeries('2025-03-10 09:00', { repeat: RepeatType.Daily }, { title: 'run' });
  const [virtual] = week()[6]!.tasks;
  expect(virtual).toMatchObject({ isVirtual: true });
  // Storing the occurrence and renaming it happen in one write. Afterwards the 16th has a single
  // entry, and the virtual object handed out before keeps its old title.
  runWrite(() => updateTaskDoc(materializeInTx(toTaskRef(virtual!))!, { title: 'swim' }));
  expect(titles(week().slice(5))).toBe('15 run|16 swim');
  expect(virtual!.title).toBe('run');
});

test('the state, the filters and the lists of the user count at once', () => {
  const createdBy = null;
  addTask('2025-03-13', { title: 'own' });
  addTask('2025-03-11', { title: 'done', status: 2, level: 3 });
  // With no creator and in a list that the user does not have yet, this task stays out of the week
  // until `openListIds` names the list.
  addTask('2025-03-12', { title: 'shared', categoryId: LIST, createdBy });
  addSeries('2025-03-03', { repeat: RepeatType.Weekly }, { title: 'series', categoryId: LIST, createdBy });
  expect(titles(week())).toBe('11 done|13 own');
  expect(titles(week({ filterStatus: 2 }))).toBe('11 done');
  expect(titles(week({ filterParams: [{ type: 2, data: [3] }] }))).toBe('11 done');
  // The month grid shows the stored tasks of every list.
  expect(titles(findMonthLists({}).on(WEEK))).toBe('10 series|11 done|12 shared|13 own');
  const { realm, user } = setup;
  realm.write(() => realm.create(UserData, { _id: newObjectId(), qbid: user._id, openListIds: [LIST] }));
  expect(titles(week())).toBe('10 series|11 done|12 shared|13 own');
});

test('a hidden screen stands still, a focused one is told after the commit', async () => {
  addTask('2025-03-10', { title: 'a' });
  const view = new TaskView<readonly DayList[]>(setup.realm);
  const heard: string[] = [];
  const end = view.subscribe(() => heard.push(titles(view.show(readWeek, true))));
  view.show(readWeek, true);
  setup.realm.write(() => {
    // Listeners hear of a write only after its commit, in a microtask, hence the empty list here
    // and the `await` below.
    addTask('2025-03-11', { title: 'b' });
    expect(heard).toEqual([]);
  });
  await Promise.resolve();
  expect(heard).toEqual(['10 a|11 b']);
  addTask('2025-03-12', { title: 'c' });
  // There must be no `await` since 'c' was added: the listener would show the view as focused and
  // so refresh what it remembers.
  expect(titles(view.show(readWeek, false))).toBe('10 a|11 b');
  // The user's week begins on another day now: the month has other days, and more of them.
  expect(titles(view.show(() => shown(['2025-03-09', ...WEEK]), false, 'other days'))).toBe('10 a|11 b|12 c');
  end();
});

test('the order for new tasks sorts the lists anew', () => {
  addTask('2025-03-10', { title: 'first' });
  // An hour later, so that the two tasks differ in their time of creation.
  vi.setSystemTime(new Date(2025, 2, 10, 9));
  addTask('2025-03-10', { title: 'second' });
  const before = titles(week());
  // No task changes here; the direction alone, being one of the sources of each list, has it
  // sorted again.
  taskOrderStore.onPreferenceUpdated({ taskCreatedAsc: true });
  expect([before, titles(week())]).toEqual(['10 second first', '10 first second']);
});
