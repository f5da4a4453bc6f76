// The status mark as a control.
import { observer } from 'mobx-react-lite';
import { ONE_PRESS } from '#platform/screen/gestures/isSecondHalf.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { StatusMark, type StatusMarkProps } from './StatusMark.tsx';
import css from './TaskStatusView.module.css';

interface TaskStatusViewProps extends StatusMarkProps {
  onPress?: () => void;
}

/**
 * `onPress` is split off for the button, and the rest goes to StatusMark whole. Label and mark
 * read the same task, and as an observer the component draws both anew when an observable field
 * they read changes.
 */
export const TaskStatusView = observer(function TaskStatusView({ onPress, ...mark }: TaskStatusViewProps) {
  return (
    <button
      type="button"
      className={css.status}
      data-testid="task-status"
      aria-label={statusLabel(mark.task)}
      {...ONE_PRESS}
      onClick={onPress}
    >
      <StatusMark {...mark} />
    </button>
  );
});

/** What a status mark says to a screen reader. */
export function statusLabel({ title, status }: { title: string; status?: number | null }): string {
  if (status === TaskStatus.Finished) return `${title}已完成`;
  // Whatever is neither finished nor abandoned counts as open, a null or absent status too: title
  // "A" with null gives "A未完成".
  return status === TaskStatus.Abandoned ? `${title}已放弃` : `${title}未完成`;
}
