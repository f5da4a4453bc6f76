// A row of a sectioned list: a tap on its mark ticks the task off, a tap beside it opens the task, a swipe shows its actions.
import { observer } from 'mobx-react-lite';
import { TaskType } from '#core/dates/getDateStr.ts';
import { ONE_PRESS } from '#platform/screen/gestures/isSecondHalf.ts';
import { detailPanelStore, openTaskDetail } from '#services/openDetail.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { StatusMark } from '#tasklist/cell/StatusMark.tsx';
import { TaskMarks } from '#tasklist/cell/TaskMarks.tsx';
import { statusLabel } from '#tasklist/cell/TaskStatusView.tsx';
import { TASK_ACTIONS, TaskSwipeRow } from '#tasklist/cell/TaskSwipeRow.tsx';
import { TaskDetail, TaskTitle } from '#tasklist/text/TaskTitle.tsx';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import css from './TaskRow.module.css';

interface TaskRowProps {
  task: AnyTask;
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
          {...ONE_PRESS}
          onClick={() => toastIfFailed(TaskService.toggleStatus(toTaskRef(task)))}
        />
      </TaskSwipeRow>
      <OpenTaskRing taskId={task._id} />
    </article>
  );
});

/** What the row shows, also under the finger that drags it. */
export const TaskRowCard = observer(function TaskRowCard({ task }: { task: AnyTask }) {
  return (
    <div className={css.card} data-dimmed={!isOpen(task)}>
      <StatusMark task={task} lite />
      <div className={css.body}>
        <div className={css.line}>
          <TaskTitle task={task} />
          <TaskMarks task={task} type={TaskType.today} />
        </div>
        {task.detail && <TaskDetail detail={task.detail} />}
      </div>
    </div>
  );
});

/** Surrounds the row of the task that shows in the panel beside the list. */
export const OpenTaskRing = observer(function OpenTaskRing({ taskId }: { taskId: string }) {
  const { target } = detailPanelStore;
  return target?.route === 'TaskDetail' && target.taskid === taskId && <div className={css.ring} />;
});
