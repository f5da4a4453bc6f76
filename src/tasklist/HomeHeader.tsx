// The heads of sections.
import type { CSSProperties, ReactNode } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './HomeHeader.module.css';

interface HomeHeaderProps {
  title: string;
  detail?: ReactNode;
  /** What the button at the right says; without it there is none. */
  more?: string;
  style?: CSSProperties;
  onPress?: () => void;
}

/** With a way to more of the section where there is more. */
export const HomeHeader = ({ title, detail, more, style, onPress }: HomeHeaderProps) => (
  <h2 className={css.header} style={style}>
    <span>
      {title} {detail}
    </span>
    {more && (
      <button type="button" className={`small ${css.more}`} onClick={onPress}>
        {more}
        <IconFont name="icon_right" size={20} />
      </button>
    )}
  </h2>
);

interface HomeHeaderCollapseProps {
  title: string;
  detail?: string | number;
  isCollapsed: boolean;
  onPress: () => void;
}

/** Opens and closes its section. */
export const HomeHeaderCollapse = ({ title, detail, isCollapsed, onPress }: HomeHeaderCollapseProps) => (
  <button type="button" className={`small ${css.header}`} aria-expanded={!isCollapsed} onClick={onPress}>
    {title}
    <span className={css.detail}>
      {detail}
      <IconFont name={isCollapsed ? 'icon_left' : 'icon_down'} size={18} />
    </span>
  </button>
);
