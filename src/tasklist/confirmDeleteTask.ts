// Deletes a task. For one of a series it first asks how much of the series goes with it.
import type { BottomSheetStore } from '#services/dialogs/BottomSheetStore.ts';
import { DeleteScope } from '#tasks/service/deleteTask.ts';
import { TaskErrorCode } from '#tasks/TaskResult.ts';
import { type TaskRow, toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { showToastError } from '#ui/overlays/showToast.ts';

const SERIES_ACTIONS = [
  { title: '仅删除此任务', scope: DeleteScope.This },
  { title: '删除此任务及后续任务', scope: DeleteScope.ThisAndFollowing },
  { title: '删除全部周期任务', scope: DeleteScope.All, destructive: true },
];

/** `onDeleted` also runs when the task was gone already. */
export function confirmDeleteTask(
  bottomSheetStore: BottomSheetStore,
  task: TaskRow & { readonly repeat: number },
  onDeleted?: () => void,
): void {
  const remove = (scope: DeleteScope) => {
    const result = TaskService.delete(toTaskRef(task), scope);
    if (result.ok || result.code === TaskErrorCode.NOT_FOUND) onDeleted?.();
    else showToastError({ text1: '删除失败', text2: result.message });
  };
  if (task.repeat === 0) {
    remove(DeleteScope.This);
    return;
  }
  bottomSheetStore.show({
    title: '删除周期任务',
    message: '此任务会按周期重复出现，请选择要删除的范围。',
    actions: SERIES_ACTIONS,
    onPressIndex: (index) => remove(SERIES_ACTIONS[index]!.scope),
  });
}
