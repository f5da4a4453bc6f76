// The status mark as a control.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { guardPress } from './guardPress.ts';
import { StatusMark, type StatusMarkProps } from './StatusMark.tsx';
import { statusLabel } from './statusLabel.ts';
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
