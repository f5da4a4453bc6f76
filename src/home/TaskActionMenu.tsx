// What the menu of a task's card offers.
import { useStores } from '#services/useStores.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { askToDelete, changeTag } from '#tasklist/taskActions.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { CheckIcon, CloseIcon, TagIcon, TrashIcon } from '#ui/icons/outlineIcons.ts';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';

/**
 * Offers four actions on one task: finish, abandon, change the tag, delete. The first two share
 * `toggle`, which compares the status at the time of the press with the wanted one, so their
 * titles and their effect follow the same test. An abandoned task on which "finish" is pressed
 * goes straight to Finished, without being Normal in between; pressed on a finished one, it goes
 * back to Normal.
 */
export function TaskActionMenu({ task }: { task: AnyTask }) {
  // Taken here because a hook may run only while rendering; the delete item hands the stores on
  // when it is pressed.
  const stores = useStores();
  /** Pressed another time, the task is open again. */
  const toggle = (status: TaskStatus) =>
    toastIfFailed(
      TaskService.setStatus(toTaskRef(task), task.status === status ? TaskStatus.Normal : status),
    );
  return (
    <PopMenuCard>
      <PopMenuItem
        icon={<CheckIcon size={20} color="currentColor" />}
        title={task.status === TaskStatus.Finished ? '取消完成' : '标记完成'}
        onPress={() => toggle(TaskStatus.Finished)}
      />
      <PopMenuItem
        icon={<CloseIcon size={20} color="currentColor" />}
        title={task.status === TaskStatus.Abandoned ? '取消放弃' : '放弃任务'}
        onPress={() => toggle(TaskStatus.Abandoned)}
      />
      <PopMenuItem
        icon={<TagIcon size={20} color="currentColor" />}
        title="调整标签"
        onPress={() => changeTag(task)}
      />
      <PopMenuItem
        icon={<TrashIcon size={20} color="currentColor" />}
        title="删除任务"
        color="var(--warn)"
        onPress={() => askToDelete(stores, task)}
      />
    </PopMenuCard>
  );
}
