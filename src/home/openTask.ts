import { openTaskDetail } from '#services/openDetail.ts';
import type { TaskRow } from '#tasks/TaskRef.ts';
import { withEntityTask } from '#tasks/withEntityTask.ts';

/** An occurrence that is not stored yet is stored first: its page works on a record. */
export const openTask = (task: TaskRow): void => withEntityTask(task, ({ _id }) => openTaskDetail(_id));
