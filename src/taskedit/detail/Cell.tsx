// One field of a task with its value, and the card that holds several.
import type { ReactNode } from 'react';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import type { GlyphName } from '#ui/icons/glyphs.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './Cell.module.css';

export const CellGroup = ({ children }: { children: ReactNode }) => (
  <section className={css.group}>{children}</section>
);

interface CellProps {
  image: GlyphName;
  title: string;
  value: ReactNode;
  /** The value only says that nothing was chosen. */
  isUnset?: boolean;
  onPress: () => void;
}

export const Cell = ({ image, title, value, isUnset, onPress }: CellProps) => (
  <PressableOpacity className={`flush ${css.cell}`} onPress={onPress}>
    <IconFont name={image} size={18} color="var(--sub-title)" />
    {title}
    <span className={css.value} data-unset={isUnset}>
      {value}
    </span>
    <IconFont name="icon_right" size={16} color="var(--gray)" />
  </PressableOpacity>
);
