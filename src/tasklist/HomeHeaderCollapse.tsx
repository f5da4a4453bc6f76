// The head of a section that opens and closes it.
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './HomeHeader.module.css';

/**
 * Draws a section head as a button without state of its own: `isCollapsed` decides both the arrow
 * and `aria-expanded`, so a press shows nothing until the owner passes a new value.
 */
interface HomeHeaderCollapseProps {
  title: string;
  detail?: string | number;
  isCollapsed: boolean;
  onPress: () => void;
}

export const HomeHeaderCollapse = ({ title, detail, isCollapsed, onPress }: HomeHeaderCollapseProps) => (
  <button type="button" className={`small ${css.header}`} aria-expanded={!isCollapsed} onClick={onPress}>
    {title}
    <span className={css.detail}>
      {detail}
      <IconFont name={isCollapsed ? 'icon_left' : 'icon_down'} size={18} />
    </span>
  </button>
);
