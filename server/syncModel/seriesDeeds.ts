// What the people of a series' story do next, and what must be left of it in the end.
import { moveDays, startOfDay, toDate } from '#core/dates/day.ts';
import { getRepeatInfo, type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { getRecurringEndDate, getStableTaskDate } from '#core/dates/taskDay.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { SubTask } from '#core/schema/SubTask.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { getDeriveTasks } from '#tasks/recurring/derivedTasks.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import type { TaskResult } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import type { Chance } from './Chance.ts';

/** A text, a tick, an item's title or its tick. */
interface Made {
  taskId: string;
  /** Whether it is there. */
  isOn: (task: Task) => boolean;
  what: string;
  at: number;
}

export class Household {
  /** The last that was made of each thing, by the thing. */
  readonly made = new Map<string, Made>();
  /** When somebody deleted a task on purpose. */
  readonly deletions = new Map<string, number>();
  readonly chance: Chance;
  #marks = 0;

  constructor(chance: Chance) {
    this.chance = chance;
  }

  newMark = (): string => `v${++this.#marks}`;

  make(result: TaskResult<Task>, thing: string, what: string, isOn: Made['isOn']): void {
    if (!result.ok) return;
    const taskId = result.data._id;
    this.made.set(`${taskId} ${thing}`, { taskId, what, isOn, at: Date.now() });
  }
}

type Deed = (household: Household, row: ShownTask) => unknown;

const DAILY = { repeat: RepeatType.Daily };
const REPEATS: readonly RepeatInfo[] = [DAILY, { repeat: RepeatType.Weekly }, { repeat: RepeatType.Workday }];
const ON_TIME = { type: 1, data: 0 };

/** At a clock time that no other task has. */
export function createTask(household: Household): void {
  const { chance, newMark } = household;
  const time = new Date(
    startOfDay(moveDays(new Date(), chance.below(3))).getTime() + chance.below(86_399) * 1000,
  );
  const now = new Date();
  const item = { status: TaskStatus.Normal, createdAt: now, updatedAt: now };
  const repeatInfo = chance.happens(0.4) ? chance.pick(REPEATS) : { repeat: RepeatType.None };
  const task = {
    _id: chance.objectId(),
    title: newMark(),
    status: TaskStatus.Normal,
    level: 0,
    repeat: repeatInfo.repeat,
    time,
    isWhole: false,
    reminderConfig: ON_TIME,
    subTasks: chance.happens(0.5)
      ? [0, 1].map(() => ({ ...item, subId: chance.objectId(), title: newMark() }))
      : [],
  };
  TaskService.create({ task, repeatInfo });
}

const write: Deed = (household, row) => {
  const detail = household.newMark();
  const result = TaskService.update(toTaskRef(row), { detail });
  // Beside what the other device has written meanwhile.
  household.make(result, 'detail', detail, (task) => new RegExp(`${detail}(?!\\d)`).test(task.detail ?? ''));
};

const tick: Deed = (household, row) => {
  // The items of a task decide on its status.
  if (row.subTasks.length > 0) return;
  const status = household.chance.pick([TaskStatus.Finished, TaskStatus.Finished, TaskStatus.Abandoned]);
  if (row.status === status) return;
  const result = TaskService.setStatus(toTaskRef(row), status);
  household.make(result, 'status', `status ${status}`, (task) => task.status === status);
};

const findItem = (task: Task, subId: string): SubTask | undefined =>
  task.subTasks.find((item) => item.subId === subId);

const changeItem: Deed = (household, row) => {
  const { chance, newMark } = household;
  const ref = toTaskRef(row);
  const item = chance.pick<{ readonly subId: string; readonly title: string }>(row.subTasks);
  if (!item) return;
  const title = newMark();
  const isRenamed = chance.happens(0.4);
  const result = isRenamed
    ? TaskService.updateSubTask(ref, item.subId, title)
    : TaskService.setSubTaskStatus(ref, item.subId, TaskStatus.Finished);
  if (!result.ok) return;
  // A day that was stored only now has items of its own.
  const place = row.subTasks.findIndex(({ subId }) => subId === item.subId);
  const { subId } = result.data.subTasks[place]!;
  if (isRenamed)
    household.make(result, `${subId} title`, title, (task) => findItem(task, subId)?.title === title);
  else
    household.make(
      result,
      `${subId} tick`,
      `tick of ${item.title}`,
      (task) => findItem(task, subId)?.status === TaskStatus.Finished,
    );
};

const addItem: Deed = (household, row) => {
  if (row.subTasks.length === 0) return;
  const title = household.newMark();
  const result = TaskService.addSubTask(toTaskRef(row), title);
  if (!result.ok) return;
  const { subId } = result.data.subTasks.at(-1)!;
  household.make(result, `${subId} title`, title, (task) => findItem(task, subId)?.title === title);
};

const letRepeat: Deed = ({ chance, newMark }, row) => {
  // A series that begins in the past has its days there.
  if (row.recurringTaskId || toDate(row.time!) < startOfDay(new Date())) return;
  const namesakes = activeObjects(currentOwner().realm, Task).filtered('title == $0', row.title);
  // What is left of a deleted series are tasks of their own, and make series of their own.
  if (namesakes.length > 1) TaskService.update(toTaskRef(row), { title: newMark() });
  const { time, reminderConfig } = row;
  const schedule = { time: toDate(time!), isWhole: false, reminderConfig, endDate: null };
  TaskService.setSchedule(toTaskRef(row), {
    ...schedule,
    repeatInfo: chance.pick(REPEATS),
  } as DateSheetResult);
};

const masterOf = ({ recurringTaskId }: ShownTask) => {
  const rule = recurringTaskId && currentOwner().realm.find(RecurringTask, recurringTaskId);
  return rule && rule.task ? { rule, master: rule.task } : null;
};

const changeSeries: Deed = ({ chance }, row) => {
  const series = masterOf(row);
  if (!series) return;
  const { rule, master } = series;
  const schedule: DateSheetResult = {
    time: new Date(getStableTaskDate(master.time!, master.dateOnly)),
    isWhole: false,
    reminderConfig: master.reminderConfig,
    repeatInfo: getRepeatInfo(rule),
    endDate: getRecurringEndDate(rule),
  };
  const start = schedule.time!;
  const change = chance.below(5);
  if (change === 0) start.setTime(startOfDay(start).getTime() + chance.below(86_399) * 1000);
  else if (change === 1) start.setDate(start.getDate() + 1);
  else if (change === 2)
    start.setFullYear(new Date().getFullYear(), new Date().getMonth(), new Date().getDate());
  else if (change === 3) schedule.endDate = schedule.endDate ? null : moveDays(new Date(), chance.below(6));
  else schedule.repeatInfo = chance.pick(REPEATS);
  TaskService.setSchedule({ id: master._id }, schedule);
};

const changeItemsOfSeries: Deed = ({ newMark }, row) => {
  const series = masterOf(row);
  if (series && row.subTasks.length > 0) TaskService.addSubTask({ id: series.master._id }, newMark());
};

const remove: Deed = ({ chance, deletions }, row) => {
  const { realm } = currentOwner();
  const scope = row.recurringTaskId && chance.happens(0.2) ? 'all' : 'this';
  const gone = scope === 'all' ? getDeriveTasks(realm, row.recurringTaskId).map(({ _id }) => _id) : [row._id];
  if (TaskService.delete(toTaskRef(row), scope).ok) for (const id of gone) deletions.set(id, Date.now());
};

const DEEDS: readonly (readonly [weight: number, deed: Deed])[] = [
  [8, write],
  [8, tick],
  [8, changeItem],
  [3, addItem],
  [6, letRepeat],
  [8, changeSeries],
  [2, changeItemsOfSeries],
  [1, remove],
];
const ALL = DEEDS.reduce((sum, [weight]) => sum + weight, 0);

/** Gives its name. */
export function actOn(household: Household, rows: readonly ShownTask[]): string {
  const { chance } = household;
  const row = chance.pick(rows);
  if (!row || chance.happens(0.1)) {
    createTask(household);
    return 'create';
  }
  let place = chance.below(ALL);
  const [, deed] = DEEDS.find(([weight]) => (place -= weight) < 0)!;
  deed(household, row);
  return `${deed.name} ${row.title} ${String(row.time)}`;
}
