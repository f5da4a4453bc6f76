// The title row at the top of a sheet, with room for one action at its right.
import type { CSSProperties, ReactNode } from 'react';
import css from './HeaderModal.module.css';

interface HeaderModalProps {
  title: string;
  titleStyle?: CSSProperties;
  /** The text of the action. */
  right?: string;
  rightStyle?: CSSProperties;
  onPressRight?: () => void;
  /** Takes the action's place. */
  renderRight?: () => ReactNode;
}

export function HeaderModal({
  title,
  titleStyle,
  right,
  rightStyle,
  onPressRight,
  renderRight,
}: HeaderModalProps) {
  return (
    <header className={css.header}>
      <h2 className={css.title} style={titleStyle}>
        {title}
      </h2>
      {renderRight?.() ??
        (right && (
          <button type="button" className={`flush ${css.action}`} style={rightStyle} onClick={onPressRight}>
            {right}
          </button>
        ))}
    </header>
  );
}
