// Changes of what a task says. Title, priority and tag are those of the whole series, the rest is the task's own.
import { mergeTexts } from '#core/records/mergeTexts.ts';
import { queryModel, type Changes } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { Tag } from '#core/schema/Tag.ts';
import type { Task } from '#core/schema/Task.ts';
import { copiedParts } from '#tasks/recurring/copiedParts.ts';
import {
  getDeriveTasks,
  updateDeriveTasks,
  updateTaskAndDeriveTasks,
} from '#tasks/recurring/derivedTasks.ts';
import { syncTaskNotificationAfterCommit } from '#tasks/reminders/syncTaskNotificationAfterCommit.ts';
import { ringsAt } from '#tasks/reminders/reminderRules.ts';
import { resolveTask } from '#tasks/resolveTask.ts';
import { runWrite, type WriteTx } from '#tasks/runWrite.ts';
import type { TaskRef } from '#tasks/TaskRef.ts';
import {
  NOTHING_TO_CHANGE,
  ok,
  TAG_NOT_FOUND,
  TASK_NOT_FOUND,
  TITLE_EMPTY,
  type TaskResult,
} from '#tasks/TaskResult.ts';
import { isMaster } from '#tasks/taskStatus.ts';
import { tellUpdated, writeTask } from './writeTask.ts';

/** What is left out stays as it is. */
export interface TaskPatch {
  title?: string;
  level?: number;
  /** Empty takes the tag away. */
  tagId?: string | null;
  detail?: string | null;
  attachment?: readonly string[];
}

export function update(
  ref: TaskRef,
  { title, level, tagId, detail, attachment }: TaskPatch,
): TaskResult<Task> {
  if (title !== undefined && !title.trim()) return TITLE_EMPTY;
  const tag = tagId ? queryModel(Tag, tagId) : null;
  if (tagId && !tag) return TAG_NOT_FOUND;
  const ofSeries: Changes<Task> = {
    ...(title !== undefined && { title }),
    ...(level !== undefined && { level }),
    ...(tagId !== undefined && { tag, tagId: tag?._id ?? null }),
  };
  const own: Changes<Task> = {
    ...(detail !== undefined && { detail }),
    ...(attachment !== undefined && { attachment }),
  };
  const fields = Object.keys({ ...ofSeries, ...own });
  if (fields.length === 0) return NOTHING_TO_CHANGE;
  return writeTask(ref, (task, tx) => {
    if (Object.keys(ofSeries).length > 0) updateTaskAndDeriveTasks({ task, taskObj: ofSeries });
    if (Object.keys(own).length > 0) updateOwn(task, own);
    if (title !== undefined) renameNotifications(tx, task);
    tellUpdated(tx, task, fields);
  });
}

/** What a master says goes for all its occurrences that are not finished; what somebody wrote for one day alone stays beside it. */
function updateOwn(task: Task, changes: Changes<Task>): void {
  const before = task.detail ?? '';
  const { detail } = changes;
  const withWordsOf = (day: Task): Changes<Task> =>
    detail === undefined || copiedParts(day)('detail')
      ? changes
      : { ...changes, detail: mergeTexts(before, detail ?? '', day.detail ?? '') };
  updateTaskDoc(task, changes);
  if (!isMaster(task)) return;
  updateDeriveTasks({
    realm: currentOwner().realm,
    recurringTaskId: task.recurringTaskId,
    ignoreTask: [task],
    callback: (occurrence) => updateTaskDoc(occurrence, withWordsOf(occurrence)),
  });
}

/** A notification shows the title that its task had when it was scheduled. */
function renameNotifications(tx: WriteTx, task: Task): void {
  const renamed = task.repeat ? getDeriveTasks(currentOwner().realm, task.recurringTaskId) : [task];
  for (const each of renamed) if (ringsAt(each)) syncTaskNotificationAfterCommit(tx, each._id);
}

/** The anniversary that the task was made for is gone. */
export function unlinkAnniversary(ref: TaskRef): TaskResult {
  const resolved = resolveTask(ref);
  if (resolved?.kind !== 'entity') return TASK_NOT_FOUND;
  runWrite(() => updateTaskDoc(resolved.task, { anniversaryId: null }));
  return ok();
}
