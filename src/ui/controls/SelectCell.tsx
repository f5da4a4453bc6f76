// One choice in a list of choices.
import type { ReactNode } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PressableOpacity } from './PressableOpacity.tsx';
import css from './SelectCell.module.css';

interface SelectCellProps {
  title: string;
  isSelected?: boolean;
  /** Before the title, such as a dot in the colour that can be chosen. */
  renderLeft?: () => ReactNode;
  onPress?: () => void;
}

export function SelectCell({ title, isSelected = false, renderLeft, onPress }: SelectCellProps) {
  return (
    <PressableOpacity className={`flush ${css.cell}`} aria-pressed={isSelected} onPress={onPress}>
      {renderLeft?.()}
      <span className={css.title}>{title}</span>
      {isSelected && <IconFont name="icon_select" size={18} />}
    </PressableOpacity>
  );
}
