// Opens the date sheet for a task that is stored. Whoever confirms its schedule as it was has only looked at it: nothing is
// written, for another device may have changed it meanwhile.
import { getRepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { getEffectiveDateOnly, getRecurringEndDate, getStableTaskDate } from '#core/dates/taskDay.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { Task } from '#core/schema/Task.ts';
import type { DateRequest, DateSheetStart, DateStore } from '#services/dialogs/taskSheetStores.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';

interface ScheduleEdit extends Omit<DateRequest, 'start' | 'onPressSure'> {
  task: Task;
  rule: RecurringTask | null;
  write: (schedule: DateSheetResult) => void;
}

export function editSchedule(dateStore: DateStore, { task, rule, write, ...options }: ScheduleEdit): void {
  const start = scheduleOf(task, rule);
  // A task without a date gets the one that the sheet proposes.
  const stored = task.time && toJSONPure(start);
  dateStore.show({
    ...options,
    start,
    onPressSure(schedule) {
      if (!deepEqual(toJSONPure(schedule), stored)) write(schedule);
    },
  });
}

const scheduleOf = (task: Task, rule: RecurringTask | null): DateSheetStart => ({
  time: getStableTaskDate(task.time, getEffectiveDateOnly(task)) ?? new Date(),
  isWhole: task.isWhole ?? true,
  repeatInfo: getRepeatInfo(rule),
  reminderConfig: task.reminderConfig,
  endDate: rule && getRecurringEndDate(rule),
});
