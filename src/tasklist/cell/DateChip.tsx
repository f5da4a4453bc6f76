// When a task is due. Nothing for a task without a date.
import { observer } from 'mobx-react-lite';
import { getDateStr, TaskType } from '#core/dates/getDateStr.ts';
import { useTodayUpdateContext } from '#shell/services/useTodayUpdateContext.ts';
import type { AnyTask } from './AnyTask.ts';
import css from './TaskMarks.module.css';

export const DateChip = observer(function DateChip({ task, type }: { task: AnyTask; type: TaskType }) {
  // "今天" becomes a date when the day ends.
  useTodayUpdateContext();
  const { data } = getDateStr(task, type);
  return (
    data && (
      <span className={css.chip} data-late={data.isExpired}>
        {data.dateStr}
      </span>
    )
  );
});
