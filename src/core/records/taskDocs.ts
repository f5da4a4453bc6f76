// Tasks, their check items and their labels. Cascades (occurrences, date records, reminders) are the task engine's.
import { formatDateToYMD, getDeviceTimezone, knownDay, toDate } from '#core/dates/day.ts';
import type { SubTask } from '#core/schema/SubTask.ts';
import { Tag } from '#core/schema/Tag.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import {
  type Changes,
  createModel,
  deleteModel,
  type NewRecord,
  queryModel,
  updateModel,
} from './recordLayer.ts';

export type NewTask = NewRecord<typeof Task>;
/** A check item as it is stored. */
export type CheckItem = Pick<SubTask, 'subId' | 'title' | 'status' | 'createdAt' | 'updatedAt'>;

export function createTaskDoc(data: NewTask): Task {
  return createModel(Task, {
    ...data,
    timezone: data.timezone || getDeviceTimezone(),
    dateOnly: knownDay(data.dateOnly) ?? wholeDayText(data.isWhole, data.time),
  });
}

export function updateTaskDoc(task: Task, changes: Changes<Task>): void {
  stampCompletion(task, changes.status);
  const derived: Changes<Task> = {};
  if (changes.subTasks !== undefined) {
    const items = Array.from(changes.subTasks ?? []).filter(Boolean) as CheckItem[];
    derived.subTasks = items.map(copyOfCheck);
  }
  if (changes.time !== undefined || changes.isWhole !== undefined) {
    const { time = task.time, isWhole = task.isWhole } = changes;
    derived.dateOnly = wholeDayText(isWhole, time);
  }
  updateModel(task, { ...changes, ...derived });
}

export const queryTaskDoc = (idHex: string): Task | null => queryModel(Task, toObjectId(idHex));

export const deleteTaskDoc = (task: Task): void => deleteModel(task);

export const getChecksFromTask = <Check>(task: {
  readonly subTasks?: readonly Check[] | null;
}): readonly Check[] => task.subTasks ?? [];

/** Neither stamp is ever cleared: a reopened task keeps when it was done before. */
function stampCompletion(task: Task, status: number | null | undefined): void {
  if (status === undefined || status === task.status) return;
  if (status === TaskStatus.Finished) task.finishedAt = new Date();
  if (status === TaskStatus.Abandoned) task.abandonedAt = new Date();
}

const wholeDayText = (isWhole: boolean | null | undefined, time: Date | string | null | undefined) =>
  isWhole && time ? formatDateToYMD(toDate(time)) : null;

/** A live item cannot be spread. */
export const copyOfCheck = ({ subId, title, status, createdAt, updatedAt }: CheckItem): CheckItem => ({
  subId,
  title,
  status,
  createdAt,
  updatedAt,
});

export const createTagDoc = (data: NewRecord<typeof Tag>): Tag => createModel(Tag, data);

export function updateTagDoc(tag: Tag, changes: Changes<Tag>): void {
  updateModel(tag, changes);
}

/** Leaves the tasks as they are; their readers then find no tag. */
export const deleteTagDoc = (tag: Tag): void => deleteModel(tag);

export const queryTagDoc = (idHex: string): Tag | null => queryModel(Tag, idHex.toLowerCase());
