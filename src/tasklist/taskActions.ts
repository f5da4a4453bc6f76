// What the menus of a task offer, wherever it is shown.
import type { StoreContext } from '#core/ports.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import type { AnyTask } from './cell/AnyTask.ts';
import { confirmDeleteTask } from './confirmDeleteTask.ts';
import { uiStore } from './uiStore.ts';

/** `findTask` is asked when the user has chosen, for a page whose task can be replaced by another. */
export const changeTag = (task: AnyTask, findTask = () => task): void =>
  uiStore.tagModal.show({
    tagId: task.tagId || task.tag?._id,
    onPressTag: (tag) =>
      toastIfFailed(TaskService.update(toTaskRef(findTask()), { tagId: tag?._id ?? null })),
  });

export const askToDelete = (
  { dialogStore, bottomSheetStore }: Pick<StoreContext, 'dialogStore' | 'bottomSheetStore'>,
  task: AnyTask,
): void =>
  dialogStore.show({
    title: '删除任务',
    detail: `确定要删除「${task.title}」吗？`,
    cancelText: '取消',
    onPressCancel: () => {},
    sureText: '删除',
    onPressSure: () => confirmDeleteTask(bottomSheetStore, task),
  });
