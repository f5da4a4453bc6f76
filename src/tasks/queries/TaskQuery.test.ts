import { beforeEach, expect, test } from 'vitest';
import { describeInZones } from '#core/dates/zones/describeInZones.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { deleteTaskDoc, type NewTask } from '#core/records/taskDocs.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { User } from '#core/schema/User.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { queryShownTasks, TaskQuery } from './TaskQuery.ts';

const LIST = newObjectId();
const OTHER_LIST = newObjectId();
const SUB_LIST = newObjectId();
const RULE = newObjectId();

const setup = setUpTasks('2024-03-31 10:00');

let all: ReturnType<typeof activeObjects<typeof Task>>;
beforeEach(() => {
  all = activeObjects(setup.realm, Task);
});

const add = (title: string, when: string | null, fields: Partial<NewTask> = {}) =>
  addTask(when, { title, ...fields });

const titles = (tasks: Iterable<{ title: string }>) => Array.from(tasks, ({ title }) => title).join(' ');

const addMaster = (title: string, fields: Partial<NewTask> = {}) =>
  add(title, '2024-03-01', { status: 9, ...fields });

const stranger = () =>
  setup.realm.write(() => setup.realm.create(User, { _id: newObjectId(), name: '小红', isFormal: true }));

function addRule(
  task: Task,
  createdBy: User | null = setup.user,
  finishBeforeDateOnly: string | null = null,
): RecurringTask {
  const fields = {
    _id: newObjectId(),
    task,
    createdBy,
    repeat: 1,
    startDate: new Date(),
    finishBeforeDateOnly,
  };
  return setup.realm.write(() => setup.realm.create(RecurringTask, fields));
}

describeInZones(() => {
  test('a day has its whole-day tasks and the timed ones up to midnight, but no master', () => {
    add('whole', '2024-03-31');
    add('late', '2024-03-31 23:30');
    add('next', '2024-04-01 00:00');
    add('before', '2024-03-30');
    add('undated', null);
    add('master', '2024-03-31 09:00', { status: 9 });
    expect(titles(shownDays(['2024-03-31'], { task_result: all })[0]!.tasks)).toBe('late whole');
  });
});

test('lists show what the user may see, in the wanted state', () => {
  const createdBy = stranger();
  add('own', '2024-03-31');
  add("another's", '2024-03-31', { createdBy });
  add('shared', '2024-04-01', { createdBy, categoryId: LIST, status: 2 });
  add('own in a list that was left', '2024-03-31', { categoryId: OTHER_LIST });
  add('old', '2024-04-01', { status: null });
  const shown = (filterStatus?: number) =>
    titles(queryShownTasks({ task_result: all, categoryIds: [LIST], filterStatus }));
  expect([undefined, 1, 2, 3, 4].map(shown)).toEqual([
    'own shared old',
    'own old',
    'shared',
    '',
    'own shared old',
  ]);
});

test('lists and the inbox leave series out', () => {
  add('inbox', null);
  add('listed', null, { categoryId: LIST });
  add('sub-listed', null, { categoryId: LIST, subCategoryId: SUB_LIST });
  add('occurrence', '2024-03-31', { categoryId: LIST, recurringTaskId: RULE });
  add('free occurrence', '2024-03-31', { recurringTaskId: RULE });
  expect(titles(TaskQuery.collection(all, setup.user))).toBe('inbox');
  expect(titles(TaskQuery.byCategory(all, LIST))).toBe('listed sub-listed');
  expect(titles(TaskQuery.byCategory(all, LIST, null))).toBe('listed');
  expect(titles(TaskQuery.byCategory(all, LIST, SUB_LIST))).toBe('sub-listed');
});

test('overdue tasks and the rules that have some', () => {
  const [late, punctual] = ['late', 'punctual'].map((title) =>
    addRule(addMaster(title), setup.user, '2024-03-30'),
  );
  const untouched = addRule(addMaster('untouched'));
  add('single', '2024-03-30 23:59');
  add('done', '2024-03-30', { status: 2 });
  add('earlier today', '2024-03-31 08:00');
  for (const day of ['2024-03-29', '2024-03-30', '2024-03-31', '2024-04-01']) {
    add(day, day, { recurringTaskId: late!._id });
  }
  add('future', '2024-04-01', { recurringTaskId: punctual!._id });
  const rules = activeObjects(setup.realm, RecurringTask);
  expect(titles(TaskQuery.expired(all, setup.user))).toBe('single');
  expect(TaskQuery.recurringWithOverdue(rules, all)).toEqual([late, untouched]);
  expect(TaskQuery.expiredCount(all, rules, setup.user)).toBe(3);
  expect(titles(TaskQuery.recurringOverdue(all, late!._id))).toBe('2024-03-29 2024-03-30');
  expect(titles(TaskQuery.recurringUpcoming(all, late!._id))).toBe('2024-03-31 2024-04-01');
});

test('the series that a user may see, and the search in them', () => {
  const other = stranger();
  const rules = activeObjects(setup.realm, RecurringTask);
  addRule(addMaster('own'));
  addRule(addMaster('Shared', { categoryId: LIST, detail: 'with Milk' }), other);
  addRule(addMaster("another's"), other);
  const { task: deleted } = addRule(addMaster('deleted'));
  setup.realm.write(() => deleteTaskDoc(deleted!));
  const available = TaskQuery.availableRecurring(rules, setup.user, [LIST]);
  expect(titles(Array.from(available, ({ task }) => task!))).toBe('own Shared');
  expect(TaskQuery.searchRecurring(available, 'milk')).toHaveLength(1);
});

test('the search ignores case and leaves out series and what others made', () => {
  add('Buy MILK', null);
  add('shopping', null, { detail: 'milk, bread' });
  add('milk', null, { createdBy: stranger() });
  add('milk', '2024-03-31', { recurringTaskId: RULE });
  expect(titles(TaskQuery.search(all, setup.user, 'milk'))).toBe('Buy MILK shopping');
});
