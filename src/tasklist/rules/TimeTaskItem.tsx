// One occurrence of a series by its date. Its mark ticks it off, its date opens it.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { getDateStr } from '#core/dates/getDateStr.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import type { Task } from '#core/schema/Task.ts';
import { ONE_PRESS } from '#platform/screen/gestures/isSecondHalf.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { getTaskStatusProgress } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { statusLabel } from '#tasklist/cell/TaskStatusView.tsx';
import { ProgressCircle } from '#tasklist/cell/ProgressCircle.tsx';
import css from './TaskSectionView.module.css';

interface TimeTaskItemProps {
  item: Task;
  textStyle?: CSSProperties;
}

export const TimeTaskItem = observer(function TimeTaskItem({ item, textStyle }: TimeTaskItemProps) {
  useTodayUpdateContext();
  return (
    <span className={css.chip}>
      <button
        type="button"
        className={css.mark}
        aria-label={statusLabel(item)}
        {...ONE_PRESS}
        onClick={() => toastIfFailed(TaskService.toggleStatus(toTaskRef(item)))}
      >
        <ProgressCircle
          progress={getTaskStatusProgress(item)}
          size={14}
          strokeWidth={2}
          bgColor="var(--mid-gray)"
          progressColor="var(--main)"
        />
      </button>
      <button type="button" className={css.date} style={textStyle} onClick={() => openTaskDetail(item._id)}>
        {dateLabel(item)}
      </button>
    </span>
  );
});

/** "今天 09:30(周三)" */
function dateLabel(task: Task): string {
  const day = getStableTaskDate(task.time, task.isWhole ? task.dateOnly : null);
  return day ? `${getDateStr(task)!.dateStr}(${formatWeekDay(day.getDay())})` : '';
}
