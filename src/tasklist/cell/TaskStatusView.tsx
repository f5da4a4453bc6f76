// The status mark as a control.
import { observer } from 'mobx-react-lite';
import { useState, type CSSProperties } from 'react';
import { guardPresses } from './guardPresses.ts';
import { StatusMark, type StatusMarkProps } from './StatusMark.tsx';
import { statusLabel } from './statusLabel.ts';
import css from './TaskStatusView.module.css';

interface TaskStatusViewProps extends StatusMarkProps {
  /** Called at most once every 400 ms. */
  onPress?: () => void;
  /** How far the touch area reaches beyond the mark on every side. */
  hitSlop?: number;
}

export const TaskStatusView = observer(function TaskStatusView({
  onPress,
  hitSlop = 10,
  ...mark
}: TaskStatusViewProps) {
  const [guard] = useState(guardPresses);
  return (
    <button
      type="button"
      className={css.status}
      style={{ '--reach': `${-hitSlop}px` } as CSSProperties}
      data-testid="task-status"
      aria-label={statusLabel(mark.task)}
      onClick={() => onPress && guard(onPress)}
    >
      <StatusMark {...mark} />
    </button>
  );
});
