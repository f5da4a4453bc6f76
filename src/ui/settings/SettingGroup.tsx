// Rows that belong together, on one rounded card: of `GenericSettingCell` and `SwitchCell`.
import type { CSSProperties, ReactNode } from 'react';
import css from './SettingGroup.module.css';

interface SettingGroupProps {
  /** What the group is for, in small print below it. */
  hint?: string;
  style?: CSSProperties;
  children: ReactNode;
}

export const SettingGroup = ({ hint, style, children }: SettingGroupProps) => (
  <>
    <div className={css.group} style={style}>
      {children}
    </div>
    {hint && <p className={css.hint}>{hint}</p>}
  </>
);
