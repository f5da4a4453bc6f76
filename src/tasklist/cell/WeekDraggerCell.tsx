// The compact row of a task in the short lists of the week and of the quadrants. A tap on its mark ticks the task off, a tap
// beside it opens the task.
import { observer } from 'mobx-react-lite';
import { getDateStr, TaskType } from '#core/dates/getDateStr.ts';
import { ONE_PRESS } from '#platform/screen/gestures/isSecondHalf.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { isOpen } from '#tasks/taskStatus.ts';
import { TaskTitle } from '#tasklist/text/TaskTitle.tsx';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import { StatusMark } from './StatusMark.tsx';
import { statusLabel } from './TaskStatusView.tsx';
import css from './WeekDraggerCell.module.css';

interface WeekDraggerCellProps {
  item: ShownTask;
  onPressTask?: (task: ShownTask) => void;
  /** A second line tells when the task is due. */
  showTime?: boolean;
  /** A dashed line below the row. */
  showBottom?: boolean;
}

export const WeekDraggerCell = observer(function WeekDraggerCell({
  item,
  onPressTask,
  showTime = false,
  showBottom = false,
}: WeekDraggerCellProps) {
  const { weekTask } = useCalendarType();
  return (
    <article
      className={css.row}
      style={{ fontSize: weekTask }}
      data-dimmed={!isOpen(item)}
      data-bottom={showBottom}
    >
      <StatusMark task={item} iconSize={12} strokeWidth={1} lite />
      <TaskTitle task={item} />
      {showTime && <DateLine task={item} />}
      <button
        type="button"
        className={`flush ${css.open}`}
        data-testid="task-row"
        aria-label={item.title}
        onClick={() => onPressTask?.(item)}
      />
      <button
        type="button"
        className={`flush ${css.toggle}`}
        data-testid="task-status"
        aria-label={statusLabel(item)}
        {...ONE_PRESS}
        onClick={() => toastIfFailed(TaskService.toggleStatus(toTaskRef(item)))}
      />
    </article>
  );
});

function DateLine({ task }: { task: ShownTask }) {
  // "今天" becomes a date when the day ends.
  useTodayUpdateContext();
  return <p className={css.date}>{getDateStr(task, TaskType.today)?.dateStr}</p>;
}
