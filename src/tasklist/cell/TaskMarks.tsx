// What stands behind the title of a task row: tag, signs and date.
import { observer } from 'mobx-react-lite';
import type { TaskType } from '#core/dates/getDateStr.ts';
import { getChecksFromTask } from '#core/records/taskDocs.ts';
import type { AnyTask } from './AnyTask.ts';
import { DateChip } from './DateChip.tsx';
import { TagChip } from './TagChip.tsx';
import { TipsView } from './TipsView.tsx';

export const TaskMarks = observer(function TaskMarks({ task, type }: { task: AnyTask; type: TaskType }) {
  return (
    <>
      <TagChip task={task} />
      {getChecksFromTask<unknown>(task).length > 0 && <TipsView icon="icon_task_check" iconSize={11} />}
      {task.repeat !== 0 && <TipsView icon="icon_repeat" iconSize={11} />}
      {Boolean(task.reminderConfig?.type) && <TipsView icon="icon_bell" />}
      <DateChip task={task} type={type} />
    </>
  );
});
