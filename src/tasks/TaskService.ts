// The one way in which screens change tasks. Each operation is one transaction, answers with a `TaskResult` and tells
// `taskEvents` what it did. An occurrence that is still virtual is stored by the first operation that writes to it.
import { create } from './service/create.ts';
import { deleteTask } from './service/deleteTask.ts';
import { materialize, materializeMany } from './service/writeTask.ts';
import { move } from './service/move.ts';
import { moveToDate, reorder } from './service/placeTask.ts';
import { postpone } from './service/postpone.ts';
import { clearSchedule, setReminder, setSchedule, setTime } from './service/setSchedule.ts';
import { replaceDeleted } from './service/replaceDeleted.ts';
import { setStatus, setStatusMany, toggleStatus } from './service/setStatus.ts';
import { addSubTask, removeSubTask, setSubTaskStatus, updateSubTask } from './service/subTasks.ts';
import { unlinkAnniversary, update } from './service/update.ts';

export const TaskService = {
  create,
  update,
  unlinkAnniversary,

  setStatus,
  setStatusMany,
  toggleStatus,

  addSubTask,
  updateSubTask,
  setSubTaskStatus,
  removeSubTask,

  setTime,
  setSchedule,
  setReminder,
  clearSchedule,
  postpone,

  move,
  reorder,
  moveToDate,

  delete: deleteTask,
  replaceDeleted,

  materialize,
  materializeMany,
};
