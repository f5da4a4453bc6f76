// What drops do: a task gets another place in its list, another section or another day.
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { Task } from '#core/schema/Task.ts';
import type { DropPlacement } from '#tasks/order/dropPlacement.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { applyRankPlacement } from '#tasks/order/rankPlacement.ts';
import { cleanTimeAndReminder } from '#tasks/recurring/changeTask.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import type { WriteTx } from '#tasks/runWrite.ts';
import {
  TASK_HEADER_EXPIRED,
  TASK_HEADER_FINISHED,
  TASK_HEADER_FUTURE,
  TASK_HEADER_ISABANDONED,
  TASK_HEADER_TIME_NONE,
  TASK_HEADER_TODAY,
} from '#tasks/order/sectionIds.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import {
  DRAGGED_WITHOUT_TIME,
  MASTER_STATUS_FIXED,
  TASK_NOT_FOUND,
  type TaskResult,
} from '#tasks/TaskResult.ts';
import { isMaster, TaskStatus } from '#tasks/taskStatus.ts';
import { moveToDay } from './postpone.ts';
import { refersToMaster, setStatusInTx } from './setStatus.ts';
import { tellUpdated, writeTask } from './writeTask.ts';

interface Section {
  status: TaskStatus;
  /** Counted from today; null takes the date away. */
  day?: number | null;
}

const sections = new Map<string, Section>([
  [TASK_HEADER_EXPIRED, { status: TaskStatus.Normal, day: -1 }],
  [TASK_HEADER_TODAY, { status: TaskStatus.Normal, day: 0 }],
  [TASK_HEADER_FUTURE, { status: TaskStatus.Normal, day: 1 }],
  [TASK_HEADER_TIME_NONE, { status: TaskStatus.Normal, day: null }],
  [TASK_HEADER_FINISHED, { status: TaskStatus.Finished }],
  [TASK_HEADER_ISABANDONED, { status: TaskStatus.Abandoned }],
]);

function moveToSection(tx: WriteTx, task: Task, sectionId: string): void {
  const section = sections.get(sectionId);
  if (!section) return;
  const { day, status } = section;
  if (day === null) cleanTimeAndReminder(currentOwner().realm, task);
  else if (day !== undefined) moveToDay(task, moveDays(new Date(), day));
  setStatusInTx(tx, { id: task._id }, status);
}

/** With a section the task moves there first and then takes its place. */
export const reorder = (
  ref: TaskRef,
  placement: DropPlacement | null,
  { section }: { section?: string | null } = {},
): TaskResult<Task> =>
  section && refersToMaster(ref)
    ? MASTER_STATUS_FIXED
    : writeTask(ref, (task, tx) => {
        if (section) moveToSection(tx, task, section);
        applyRankPlacement(task, placement);
        tellUpdated(tx, task, ['sortTime', 'sortRank']);
      });

/** The task comes first among those of its status on that day. */
export function moveToDate(ref: TaskRef, day: Date): TaskResult<Task> {
  const resolved = resolveTask(ref);
  if (!resolved || isMaster(resolved.task)) return TASK_NOT_FOUND;
  if (!resolved.task.time) return DRAGGED_WITHOUT_TIME;
  const groupItems = tasksOn(day);
  return writeTask(ref, (task, tx) => {
    moveToDay(task, day);
    applyRankPlacement(task, { groupItems, insertIndex: 0 });
    tellUpdated(tx, task, ['time', 'sortTime', 'sortRank']);
  });
}

/** All that the user sees there, occurrences that aren't stored included. */
function tasksOn(day: Date): readonly ShownTask[] {
  const task_result = activeObjects(currentOwner().realm, Task);
  return shownDays([formatDateToYMD(day)], { task_result })[0]!.tasks;
}
