// What a row of a sectioned list shows of its task.
import { observer } from 'mobx-react-lite';
import { TaskType } from '#core/dates/getDateStr.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { StatusMark } from '#tasklist/cell/StatusMark.tsx';
import { TaskMarks } from '#tasklist/cell/TaskMarks.tsx';
import { TaskDetail } from '#tasklist/text/TaskDetail.tsx';
import { TaskTitle } from '#tasklist/text/TaskTitle.tsx';
import css from './TaskRow.module.css';

/**
 * Draws a task's status mark, title, marks and, if there is one, its detail. It attaches no
 * handlers of its own, so what surrounds it has to deal with presses.
 */
export const TaskRowCard = observer(function TaskRowCard({ task }: { task: AnyTask }) {
  // React writes `data-dimmed` as "true" or "false", so styles must test its value, not its
  // presence.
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
