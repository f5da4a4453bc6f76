// Opens the date sheet for a task that is stored. Only what the user changes there is written: while the sheet is open, another
// device may move the task, let it repeat or give it a reminder.
import { getRepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { getEffectiveDateOnly, getRecurringEndDate, getStableTaskDate } from '#core/dates/taskDay.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import type { Task } from '#core/schema/Task.ts';
import type { DateRequest, DateStore } from '#services/dialogs/taskSheetStores.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';
import { getRecurringTasks } from '#tasks/recurring/derivedTasks.ts';

interface ScheduleEdit extends Omit<DateRequest, 'start' | 'onPressSure'> {
  /** The task that the page shows at the moment of the call. */
  findTask: () => Task;
  write: (schedule: DateSheetResult) => void;
}

type Field = keyof DateSheetResult;

export function editSchedule(dateStore: DateStore, { findTask, write, ...options }: ScheduleEdit): void {
  const start = scheduleOf(findTask());
  // A task without a date gets the one that the sheet proposes.
  const stored = findTask().time && toJSONPure(start);
  dateStore.show({
    ...options,
    start,
    onPressSure(schedule) {
      const chosen = toJSONPure(schedule);
      const changed = (Object.keys(chosen) as Field[]).filter(
        (field) => !deepEqual(chosen[field], stored?.[field]),
      );
      if (changed.length > 0) write(applyTo(findTask(), schedule, changed));
    },
  });
}

const WHEN: readonly Field[] = ['time', 'isWhole', 'reminderConfig'];

function applyTo(task: Task, schedule: DateSheetResult, changed: readonly Field[]): DateSheetResult {
  if (!task.time) return schedule;
  const present = scheduleOf(task);
  // Whole days and clock times have other reminders.
  const isOtherKind = present.isWhole !== schedule.isWhole && changed.some((field) => WHEN.includes(field));
  const taken = isOtherKind ? [...changed, ...WHEN] : changed;
  return { ...present, ...Object.fromEntries(taken.map((field) => [field, schedule[field]])) };
}

function scheduleOf(task: Task): DateSheetResult & { time: Date } {
  const rule = task.repeat ? getRecurringTasks(currentOwner().realm, task) : null;
  return {
    time: getStableTaskDate(task.time, getEffectiveDateOnly(task)) ?? new Date(),
    isWhole: task.isWhole ?? true,
    repeatInfo: getRepeatInfo(rule),
    reminderConfig: task.reminderConfig,
    endDate: rule && getRecurringEndDate(rule),
  };
}
