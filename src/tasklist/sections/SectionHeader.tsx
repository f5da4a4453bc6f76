// The head of a section, which opens and closes it.
import { memo } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './SectionHeader.module.css';

/**
 * Draws title, count and arrow as one button. It keeps no state: a press reports `sectionKey`, and
 * the new `isCollapsed` has to come back as a prop.
 */
interface SectionHeaderProps {
  sectionKey: string;
  title: string;
  count: number;
  isCollapsed: boolean;
  onToggle: (sectionKey: string) => void;
}

/**
 * The memo helps only if `onToggle` stays the same function between renders.
 */
export const SectionHeader = memo(function SectionHeader({
  sectionKey,
  title,
  count,
  isCollapsed,
  onToggle,
}: SectionHeaderProps) {
  return (
    <button
      type="button"
      className={`small ${css.header}`}
      aria-expanded={!isCollapsed}
      onClick={() => onToggle(sectionKey)}
    >
      {title}
      <span className={css.count}>
        {count}
        <IconFont name={isCollapsed ? 'icon_left' : 'icon_down'} size={18} />
      </span>
    </button>
  );
});
