// The title row at the top of a sheet, with room for one action at its right.
import type { CSSProperties, ReactNode } from 'react';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './HeaderModal.module.css';

interface HeaderModalProps {
  title: string;
  titleStyle?: CSSProperties;
  /** The text of the action. */
  right?: string;
  /** After that text. */
  rightIcon?: GlyphName;
  rightStyle?: CSSProperties;
  onPressRight?: () => void;
  /** Takes the action's place. */
  renderRight?: () => ReactNode;
}

export function HeaderModal({
  title,
  titleStyle,
  right,
  rightIcon,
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
            {rightIcon && <IconFont name={rightIcon} size={16} />}
          </button>
        ))}
    </header>
  );
}
