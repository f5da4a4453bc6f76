// The caption above a group of settings.
import type { CSSProperties, ReactNode } from 'react';
import css from './SettingGroup.module.css';

interface SettingTipsProps {
  tips: string;
  style?: CSSProperties;
  /** Right after the text. */
  renderInlineRight?: () => ReactNode;
  /** At the right edge. */
  renderRight?: () => ReactNode;
}

export const SettingTips = ({ tips, style, renderInlineRight, renderRight }: SettingTipsProps) => (
  <div className={css.tips} style={style}>
    <h2>{tips}</h2>
    {renderInlineRight?.()}
    {renderRight && <span className={css.tipsRight}>{renderRight()}</span>}
  </div>
);
