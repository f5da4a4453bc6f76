// The status mark as a control.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { TaskStatus } from '#tasks/taskStatus.ts';
import { StatusMark, type StatusMarkProps } from './StatusMark.tsx';
import css from './TaskStatusView.module.css';

interface TaskStatusViewProps extends StatusMarkProps {
  /** Not called for a press that follows another one, on whichever mark, within 400 ms. */
  onPress?: () => void;
  /** How far the touch area reaches beyond the mark on every side. */
  hitSlop?: number;
}

export const TaskStatusView = observer(function TaskStatusView({
  onPress,
  hitSlop = 10,
  ...mark
}: TaskStatusViewProps) {
  return (
    <button
      type="button"
      className={css.status}
      style={{ '--reach': `${-hitSlop}px` } as CSSProperties}
      data-testid="task-status"
      aria-label={statusLabel(mark.task)}
      onClick={(event) => onPress && guardPress(event, onPress)}
    >
      <StatusMark {...mark} />
    </button>
  );
});

/** What a status mark says to a screen reader. */
export function statusLabel({ title, status }: { title: string; status?: number | null }): string {
  if (status === TaskStatus.Finished) return `${title}已完成`;
  return status === TaskStatus.Abandoned ? `${title}已放弃` : `${title}未完成`;
}

const GUARD_TIME = 400; // ms

let lastPress = -Infinity;

/**
 * One guard for all marks: a task that was ticked off may leave its place, and the second half of a double tap would reach
 * the next one. What counts is when the finger pressed, not when a busy app comes to hear of it.
 */
export function guardPress({ timeStamp }: { timeStamp: number }, act: () => void): void {
  if (timeStamp - lastPress < GUARD_TIME) return;
  lastPress = timeStamp;
  act();
}
