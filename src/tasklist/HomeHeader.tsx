// The heads of sections.
import type { CSSProperties } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './HomeHeader.module.css';

/**
 * Draws section heads in two forms that share one style class: a plain heading, and a button with
 * an arrow. Neither keeps state, so the owner of the section must change `isCollapsed` in answer
 * to `onPress`.
 */
interface HomeHeaderProps {
  title: string;
  style?: CSSProperties;
}

export const HomeHeader = ({ title, style }: HomeHeaderProps) => (
  <h2 className={css.header} style={style}>
    {title}
  </h2>
);

interface HomeHeaderCollapseProps {
  title: string;
  /**
   * A 0 is shown too; undefined leaves only the arrow.
   */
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
