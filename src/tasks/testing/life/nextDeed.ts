// What the simulated user does next: any operation, on anything that is shown.
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import type { ReminderConfig, Task } from '#core/schema/Task.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { DeleteScope } from '#tasks/service/deleteTask.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { getRecurringTasks } from '#tasks/recurring/derivedTasks.ts';
import { RecurringService } from '#tasks/recurring/RecurringService.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import * as sections from '#tasks/order/sectionIds.ts';
import type { TaskPatch } from '#tasks/service/update.ts';
import { toTaskRef, type TaskRef } from '#tasks/TaskRef.ts';
import type { TaskResult } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isMaster, TaskStatus } from '#tasks/taskStatus.ts';
import { scheduleOf, whenFields } from '#tasks/testing/taskFixtures.ts';
import { occurrenceOf, type Life } from './Life.ts';

export interface Deed {
  /** With everything that is needed to do it again by hand. */
  name: string;
  ref: TaskRef | null;
  act: () => TaskResult<unknown>;
}

const DAILY = { repeat: RepeatType.Daily };
const REPEATS: readonly [RepeatInfo, ...RepeatInfo[]] = [
  DAILY,
  DAILY,
  { repeat: RepeatType.Weekly },
  { repeat: RepeatType.Monthly },
  { repeat: RepeatType.Yearly },
  { repeat: RepeatType.Workday },
  { repeat: RepeatType.Ebbinghaus },
  { repeat: RepeatType.Custom, customType: 'DAY', interval: 3 },
  { repeat: RepeatType.Custom, customType: 'WEEK', interval: 2, weekInfo: [1, 3] },
  { repeat: RepeatType.Custom, customType: 'MONTH', interval: 1, monthInfo: [5, 31] },
];

/** "2025-03-10 02:30", or the day alone: times that a clock change skips or repeats are among them. */
const someTime = (life: Life, reach: number, day = life.dayWithin(reach)) =>
  day + life.pick(['', ' 00:00', ' 02:30', ' 09:00', ' 23:30']);
const someReminder = (life: Life) =>
  life.pick<ReminderConfig>([{}, { type: 1, data: 10 }, { type: 2, data: 1, time: '20:00' }]);
/** Now and then before the first day. */
const someEnd = (life: Life, when: string) =>
  life.happens(25) ? moveDays(whenFields(when).time, life.below(40) - 2) : null;

export function nextDeed(life: Life): Deed {
  const hidden = life.tasks.filter((task) => (isMaster(task) ? life.changesWholeSeries : !task.time));
  const task = life.pick<ShownTask | Task>(life.happens(20) ? hidden : life.shownAround(14, 21));
  if (!task || life.happens(15)) return createSomething(life);
  const ref = toTaskRef(task);
  const { name, act } = life.pick(deeds)(life, ref, task);
  return { name: `${name} ${JSON.stringify(ref)}`, ref, act };
}

function createSomething(life: Life): Deed {
  const repeatInfo = life.happens(75) ? life.pick(REPEATS) : { repeat: RepeatType.None };
  const when = life.happens(90) ? someTime(life, 10) : null;
  const { listId, subListId } = life.pick(life.places.slice(0, -1))!;
  const item = { status: TaskStatus.Normal, createdAt: new Date(), updatedAt: new Date() };
  const task = {
    _id: newObjectId(),
    title: `任务${life.below(1000)}`,
    status: TaskStatus.Normal,
    level: 0,
    repeat: repeatInfo.repeat,
    ...(when && whenFields(when)),
    categoryId: listId ?? null,
    subCategoryId: subListId ?? null,
    reminderConfig: someReminder(life),
    subTasks: ['a', 'b'].slice(life.below(3)).map((title) => ({ ...item, subId: newObjectId(), title })),
  };
  const endDate = when ? someEnd(life, when) : null;
  return {
    name: `create ${when} ${JSON.stringify(repeatInfo)} until ${endDate && formatDateToYMD(endDate)}`,
    ref: null,
    act: () => TaskService.create({ task, repeatInfo, endDate }),
  };
}

type MakeDeed = (life: Life, ref: TaskRef, task: ShownTask | Task) => Omit<Deed, 'ref'>;

const setStatus: MakeDeed = (life, ref) => {
  const status = life.pick([1, 2, 2, 2, 3, 9]);
  return { name: `setStatus ${status}`, act: () => TaskService.setStatus(ref, status) };
};

const setSchedule: MakeDeed = (life, ref, task) => {
  // That of one day is that of the whole series.
  if (task.recurringTaskId && !life.changesWholeSeries) return setStatus(life, ref, task);
  const when = life.happens(40) && task.dateOnly ? someTime(life, 0, task.dateOnly) : someTime(life, 10);
  const repeatInfo =
    (life.happens(50) && getRecurringTasks(life.realm, task)?.repeatInfo) ||
    life.pick([{ repeat: RepeatType.None }, ...REPEATS]);
  const schedule = scheduleOf(when, toJSONPure(repeatInfo), {
    endDate: someEnd(life, when),
    reminderConfig: someReminder(life),
    ...(life.happens(5) && { time: null }),
  });
  return {
    name: `setSchedule ${JSON.stringify(schedule)}`,
    act: () => TaskService.setSchedule(ref, schedule),
  };
};

const deleteTask: MakeDeed = (life, ref) => {
  const { This, ThisAndFollowing, All } = DeleteScope;
  const scope = life.changesWholeSeries && life.happens(25) ? life.pick([ThisAndFollowing, All]) : This;
  return {
    name: `delete ${scope}`,
    act: () =>
      scope === This ? leaving(life, ref, () => TaskService.delete(ref)) : TaskService.delete(ref, scope),
  };
};

const deeds: readonly [MakeDeed, ...MakeDeed[]] = [
  setStatus,
  setStatus,
  setStatus,
  setSchedule,
  setSchedule,
  deleteTask,
  deleteTask,
  (_, ref) => ({ name: 'toggleStatus', act: () => TaskService.toggleStatus(ref) }),
  (life, ref) => {
    const refs = [ref, ...someRefs(life)];
    const status = life.pick([1, 2, 3]);
    return {
      name: `setStatusMany ${status} ${JSON.stringify(refs)}`,
      act: () => TaskService.setStatusMany(refs, status),
    };
  },
  (life, ref) => {
    const text = `改${life.below(1000)}`;
    const patch = life.pick<TaskPatch>([
      { title: text },
      { detail: text },
      { title: text, detail: text, level: 3 },
    ]);
    return { name: `update ${JSON.stringify(patch)}`, act: () => TaskService.update(ref, patch) };
  },
  (life, ref) => {
    const when = someTime(life, 10);
    return { name: `setTime ${when}`, act: () => TaskService.setTime(ref, whenFields(when)) };
  },
  (life, ref) => {
    const reminder = someReminder(life);
    return {
      name: `setReminder ${JSON.stringify(reminder)}`,
      act: () => TaskService.setReminder(ref, reminder),
    };
  },
  (life, ref) => ({
    name: 'clearSchedule',
    act: () => leaving(life, ref, () => TaskService.clearSchedule(ref)),
  }),
  (life, ref) => {
    const target = life.pick(life.places)!;
    return { name: `move ${life.places.indexOf(target)}`, act: () => TaskService.move(ref, target) };
  },
  (life, ref) => {
    const day = life.dayWithin(10);
    return { name: `moveToDate ${day}`, act: () => TaskService.moveToDate(ref, dateFromDateOnly(day)) };
  },
  (life, ref) => {
    const section = life.pick([null, ...Object.values(sections)]);
    const groupItems = life.shownAround(2, 4);
    const placement = life.happens(80)
      ? { groupItems, insertIndex: life.below(groupItems.length + 1) }
      : null;
    const act = () => TaskService.reorder(ref, placement, { section });
    return {
      name: `reorder ${section} ${placement?.insertIndex}`,
      act: () => (section === sections.TASK_HEADER_TIME_NONE ? leaving(life, ref, act) : act()),
    };
  },
  (life, ref) => ({ name: 'postpone', act: () => TaskService.postpone([ref, ...someRefs(life)]) }),
  (life, ref, { subTasks }) => {
    const subId = life.pick<{ readonly subId: string }>(subTasks)?.subId ?? '';
    return life.pick([
      { name: 'addSubTask', act: () => TaskService.addSubTask(ref, '新') },
      { name: `setSubTaskStatus ${subId}`, act: () => TaskService.setSubTaskStatus(ref, subId) },
      { name: `removeSubTask ${subId}`, act: () => TaskService.removeSubTask(ref, subId) },
    ]);
  },
  (life) => {
    const refs = someRefs(life);
    return { name: `materializeMany ${JSON.stringify(refs)}`, act: () => TaskService.materializeMany(refs) };
  },
  (life, _, { recurringTaskId }) => {
    const ruleId = recurringTaskId ?? '';
    return life.happens(80)
      ? { name: 'finishUntilYesterday', act: () => RecurringService.finishUntilYesterday(ruleId) }
      : { name: 'deleteRuleKeepTasks', act: () => RecurringService.deleteRuleKeepTasks(ruleId) };
  },
];

const someRefs = (life: Life): TaskRef[] => {
  const shown = life.shownAround(3, 7);
  return shown.filter(() => life.happens(20)).map(toTaskRef);
};

/** The operation takes the occurrence out of its series for good. */
function leaving<T>(life: Life, ref: TaskRef, act: () => TaskResult<T>): TaskResult<T> {
  const resolved = resolveTask(ref);
  const occurrence = resolved && occurrenceOf(resolved.task);
  const result = act();
  if (result.ok && occurrence) life.removedDays.add(occurrence);
  if (result.ok && resolved) life.removedTasks.add(resolved.task._id);
  return result;
}
