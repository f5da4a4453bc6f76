// A row of a sectioned list: a tap on its mark ticks the task off, a tap beside it opens the task, a swipe shows its actions.
import { observer } from 'mobx-react-lite';
import type { Task } from '#core/schema/Task.ts';
import { openTaskDetail } from '#shell/services/openDetail.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { toastIfFailed } from '#tasks/toastIfFailed.ts';
import { guardPress } from '#tasklist/cell/guardPress.ts';
import { statusLabel } from '#tasklist/cell/statusLabel.ts';
import { TASK_ACTIONS, TaskSwipeRow } from '#tasklist/cell/TaskSwipeRow.tsx';
import { OpenTaskRing } from './OpenTaskRing.tsx';
import css from './TaskRow.module.css';
import { TaskRowCard } from './TaskRowCard.tsx';

interface TaskRowProps {
  task: Task;
  isLifted: boolean;
}

export const TaskRow = observer(function TaskRow({ task, isLifted }: TaskRowProps) {
  return (
    <article className={css.row}>
      <TaskSwipeRow task={task} actions={TASK_ACTIONS} isShut={isLifted}>
        <TaskRowCard task={task} />
        <button
          type="button"
          className={`flush ${css.open}`}
          data-testid="task-row"
          aria-label={task.title}
          onClick={() => openTaskDetail(task._id)}
        />
        <button
          type="button"
          className={`flush ${css.toggle}`}
          data-testid="task-status"
          aria-label={statusLabel(task)}
          onClick={(event) =>
            guardPress(event, () => toastIfFailed(TaskService.toggleStatus(toTaskRef(task))))
          }
        />
      </TaskSwipeRow>
      <OpenTaskRing taskId={task._id} />
    </article>
  );
});
