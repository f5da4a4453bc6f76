// The card of one task where a day shows its tasks at leisure: title and detail on two lines each, and a menu.
import { observer } from 'mobx-react-lite';
import { TaskType } from '#core/dates/getDateStr.ts';
import { getChecksFromTask } from '#core/records/taskDocs.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { DateChip, TagChip, TipsView } from '#tasklist/cell/TaskMarks.tsx';
import { TaskStatusView } from '#tasklist/cell/TaskStatusView.tsx';
import { OpenTaskRing } from '#tasklist/sections/TaskRow.tsx';
import { TaskTitle } from '#tasklist/text/TaskTitle.tsx';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { MoreVerticalIcon } from '#ui/icons/outlineIcons.ts';
import { SmartPopButton } from '#ui/menus/SmartPopButton.tsx';
import { TaskActionMenu } from './TaskActionMenu.tsx';
import css from './TaskListCell.module.css';

/**
 * Draws one task as a card with three separate targets: the status mark toggles the task, the text
 * calls `onPress`, and the button at the end opens the action menu. The card keeps no state of its
 * own. It reads the task while rendering, and the observer around it draws it anew when a live
 * task changes, so a status set from the mark or the menu needs no callback to the list.
 */
interface TaskListCellProps<Shown extends AnyTask> {
  task: Shown;
  /**
   * Gets the very task that was passed in, with its own type, so a caller with a narrower kind of
   * task needs no cast.
   */
  onPress: (task: Shown) => void;
  /** Wording of the date. */
  type?: TaskType;
}

/**
 * The generic form of the card. The export below wraps it in `observer` and casts the result back
 * to this signature, so that `Shown` is still inferred from `task` at each use.
 */
function TaskListCellView<Shown extends AnyTask>({
  task,
  onPress,
  type = TaskType.normal,
}: TaskListCellProps<Shown>) {
  // Only an open task is drawn undimmed. The chips for checks, repeat and reminder depend on the
  // task's own fields; a `repeat` of 0 shows none.
  return (
    <article className={css.card}>
      <div className={css.content} data-dimmed={!isOpen(task)}>
        <div className={css.mark}>
          <TaskStatusView
            task={task}
            showAnimation
            onPress={() => toastIfFailed(TaskService.toggleStatus(toTaskRef(task)))}
          />
        </div>
        <PressableOpacity className={css.text} data-testid="task-row" onPress={() => onPress(task)}>
          <TaskTitle task={task} numberOfLines={2} />
          {task.detail && <span className={css.detail}>{task.detail}</span>}
          <span className={css.chips}>
            <DateChip task={task} type={type} />
            {getChecksFromTask<unknown>(task).length > 0 && <TipsView icon="icon_task_check" />}
            {task.repeat !== 0 && <TipsView icon="icon_repeat" />}
            {Boolean(task.reminderConfig?.type) && <TipsView icon="icon_bell" />}
            <TagChip task={task} />
          </span>
        </PressableOpacity>
        <SmartPopButton
          className={css.more}
          aria-label="更多"
          offsetX={-8}
          renderPopView={() => <TaskActionMenu task={task} />}
        >
          <MoreVerticalIcon size={20} color="var(--sub-title)" />
        </SmartPopButton>
      </div>
      <OpenTaskRing taskId={task._id} />
    </article>
  );
}

/** Renders again when one of its props is another, or a live task has changed. */
export const TaskListCell = observer(TaskListCellView) as typeof TaskListCellView;
