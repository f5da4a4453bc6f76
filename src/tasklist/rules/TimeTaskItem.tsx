// One occurrence of a series by its date. Its mark ticks it off, its date opens it.
import { observer } from 'mobx-react-lite';
import { type CSSProperties, useState } from 'react';
import { formatWeekDay } from '#core/dates/dateText.ts';
import { getDateStr } from '#core/dates/getDateStr.ts';
import { getStableTaskDate } from '#core/dates/taskDay.ts';
import type { Task } from '#core/schema/Task.ts';
import { ONE_PRESS } from '#platform/screen/gestures/isSecondHalf.ts';
import { openTaskDetail } from '#services/openDetail.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import type { OpenOccurrence } from '#tasks/observers/useOpenOccurrences.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { getTaskStatusProgress } from '#tasks/taskStatus.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { withEntityTask } from '#tasks/withEntityTask.ts';
import { statusLabel } from '#tasklist/cell/TaskStatusView.tsx';
import { ProgressCircle } from '#tasklist/cell/ProgressCircle.tsx';
import css from './TaskSectionView.module.css';

/**
 * Shows an occurrence as a chip of two buttons, a progress mark and a date. Both work on the same
 * `task`: the occurrence from the props until a toggle succeeds, from then on the record that the
 * toggle returned. The label is worked out anew on each render, also when the day changes.
 */
interface TimeTaskItemProps {
  item: OpenOccurrence;
  textStyle?: CSSProperties;
}

export const TimeTaskItem = observer(function TimeTaskItem({ item, textStyle }: TimeTaskItemProps) {
  // A label such as "今天" goes stale at midnight though the task itself has not changed.
  useTodayUpdateContext();
  // The list stands still while the user ticks: one that was virtual shows by its record that it is done.
  const [stored, setStored] = useState<Task | null>(null);
  // Once set, `stored` wins over later values of `item` until the chip unmounts. A second tap
  // therefore toggles the record, not the occurrence it came from.
  const task = stored ?? item;
  const toggle = () => {
    // After a failure `stored` stays as it was, so the mark doesn't pretend that the tap worked.
    const result = TaskService.toggleStatus(toTaskRef(task));
    if (toastIfFailed(result)) setStored(result.data);
  };
  return (
    <span className={css.chip}>
      <button
        type="button"
        className={css.mark}
        aria-label={statusLabel(task)}
        {...ONE_PRESS}
        onClick={toggle}
      >
        <ProgressCircle
          progress={getTaskStatusProgress(task)}
          size={14}
          strokeWidth={2}
          bgColor="var(--mid-gray)"
          progressColor="var(--main)"
        />
      </button>
      <button
        type="button"
        className={css.date}
        style={textStyle}
        onClick={() => withEntityTask(task, ({ _id }) => openTaskDetail(_id))}
      >
        {dateLabel(task)}
      </button>
    </span>
  );
});

/** "今天 09:30(周三)" */
function dateLabel(task: OpenOccurrence): string {
  // Only a whole-day task hands over its `dateOnly`. Without a day the label is empty, and
  // `getDateStr` is not asked. For a Wednesday `getDay()` is 3, which gives the "周三" in the
  // brackets.
  const day = getStableTaskDate(task.time, task.isWhole ? task.dateOnly : null);
  return day ? `${getDateStr(task)!.dateStr}(${formatWeekDay(day.getDay())})` : '';
}
