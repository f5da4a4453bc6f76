import { expect, test, vi } from 'vitest';
import { endOfDay, formatDateToYMD } from '#core/dates/day.ts';
import { getRepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { getRecurringEndDateOnly } from '#core/dates/taskDay.ts';
import type { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { SheetMotion } from '#platform/screen/layers/SheetMotion.ts';
import { DateStore } from '#services/dialogs/taskSheetStores.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { getRecurringTasks } from '#tasks/recurring/derivedTasks.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { addSeries, addTask, scheduleOf } from '#tasks/testing/taskFixtures.ts';
import { editSchedule } from './editSchedule.ts';
import { ScheduleDraft } from './ScheduleDraft.ts';

setUpTasks('2025-03-07 08:00');

const reminderConfig = { type: 1, data: 10, title: '提前10分钟' };
const custom = { repeat: RepeatType.Custom, interval: 2, customType: 'WEEK', weekInfo: [1, 5] };

test.each([
  ['a timed task', () => addTask('2025-03-07 09:00', { reminderConfig })],
  ['a whole day', () => addTask('2025-03-07')],
  ['a series', () => addSeries('2025-03-07 09:00', custom, { endDate: new Date(2025, 5, 1) }).master],
])('whoever confirms %s as it was writes nothing', (_name, add) => {
  const store = new DateStore();
  store.attach(new SheetMotion());
  const write = vi.fn();
  const task = add();
  editSchedule(store, { findTask: () => task, write });
  const draft = new ScheduleDraft(store.request!.start);
  store.request!.onPressSure(draft.chosen);
  expect(write).not.toHaveBeenCalled();
  draft.pickDay(new Date(2025, 2, 8, 9));
  store.request!.onPressSure(draft.chosen);
  expect(write).toHaveBeenCalledExactlyOnceWith(draft.chosen);

  const undated = addTask(null);
  editSchedule(store, { findTask: () => undated, write });
  store.request!.onPressSure(new ScheduleDraft(store.request!.start).chosen);
  expect(write).toHaveBeenCalledTimes(2);
});

const weekly = { repeat: RepeatType.Weekly };
const daily = { repeat: RepeatType.Daily };
const end = endOfDay(new Date(2025, 5, 1));

test.each<{
  name: string;
  add: () => Task;
  elsewhere: DateSheetResult;
  choose: (draft: ScheduleDraft) => void;
  expected: [when: string, minutes: unknown, repeat: number, end: string | null];
}>([
  {
    name: 'a single task repeats by now, and gets a reminder',
    add: () => addTask('2025-03-07 09:00'),
    elsewhere: scheduleOf('2025-03-07 09:00', weekly),
    choose: (draft) => draft.pickReminder(reminderConfig),
    expected: ['2025-03-07 09:00', 10, RepeatType.Weekly, null],
  },
  {
    name: 'a task was moved, and gets a reminder',
    add: () => addTask('2025-03-07 09:00'),
    elsewhere: scheduleOf('2025-03-09 18:30', { repeat: 0 }),
    choose: (draft) => draft.pickReminder(reminderConfig),
    expected: ['2025-03-09 18:30', 10, 0, null],
  },
  {
    name: 'a task got a reminder, and is moved',
    add: () => addTask('2025-03-07 09:00'),
    elsewhere: scheduleOf('2025-03-07 09:00', { repeat: 0 }, { reminderConfig }),
    choose: (draft) => draft.pickDay(new Date(2025, 2, 9, 9)),
    expected: ['2025-03-09 09:00', 10, 0, null],
  },
  {
    name: 'a task has no clock time any more, of which its new reminder speaks',
    add: () => addTask('2025-03-07 09:00'),
    elsewhere: scheduleOf('2025-03-09', { repeat: 0 }),
    choose: (draft) => draft.pickReminder(reminderConfig),
    expected: ['2025-03-07 09:00', 10, 0, null],
  },
  {
    name: 'a series comes every day by now, until summer, and gets a reminder',
    add: () => addSeries('2025-03-07 09:00', weekly).master,
    elsewhere: scheduleOf('2025-03-07 09:00', daily, { endDate: end }),
    choose: (draft) => draft.pickReminder(reminderConfig),
    expected: ['2025-03-07 09:00', 10, RepeatType.Daily, '2025-06-01'],
  },
])(
  'what was changed elsewhere while the sheet was open stays: $name',
  ({ add, elsewhere, choose, expected }) => {
    const store = new DateStore();
    store.attach(new SheetMotion());
    const task = add();
    const write = (schedule: DateSheetResult) => TaskService.setSchedule({ id: task._id }, schedule);
    editSchedule(store, { findTask: () => task, write });
    const draft = new ScheduleDraft(store.request!.start);
    write(elsewhere);
    choose(draft);
    store.request!.onPressSure(draft.chosen);

    const rule = getRecurringTasks(currentOwner().realm, task);
    const clock = task.time!.toTimeString().slice(0, 5);
    expect([
      `${formatDateToYMD(task.time!)} ${clock}`,
      task.reminderConfig.data,
      getRepeatInfo(rule).repeat,
      rule && getRecurringEndDateOnly(rule),
    ]).toEqual(expected);
  },
);
