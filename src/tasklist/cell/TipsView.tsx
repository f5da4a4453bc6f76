// One of the small signs in a task row: check items, repeat, reminder.
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './TaskMarks.module.css';

interface TipsViewProps {
  icon: GlyphName;
  iconSize?: number;
}

export const TipsView = ({ icon, iconSize = 12 }: TipsViewProps) => (
  <span className={css.tip}>
    <IconFont name={icon} size={iconSize} />
  </span>
);
