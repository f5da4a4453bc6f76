// One choice in a list of choices. However long the list is, a sheet opens with the chosen one in sight.
import { type ReactNode, type RefObject, useContext, useEffect, useEffectEvent, useRef } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { TrueSheetPresentationContext } from '#ui/overlays/CommonTrueSheet.tsx';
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
  const cell = useRef<HTMLButtonElement>(null);
  useInSightAtFirst(cell, isSelected);
  return (
    <PressableOpacity ref={cell} className={`flush ${css.cell}`} aria-pressed={isSelected} onPress={onPress}>
      {renderLeft?.()}
      <span className={css.title}>{title}</span>
      {isSelected && <IconFont name="icon_select" size={18} />}
    </PressableOpacity>
  );
}

function useInSightAtFirst(cell: RefObject<HTMLElement | null>, isSelected: boolean): void {
  const isSheetOpen = useContext(TrueSheetPresentationContext) > 0;
  const show = useEffectEvent(() => {
    if (isSelected) scrollIntoSight(cell.current!);
  });
  useEffect(() => {
    if (isSheetOpen) show();
  }, [isSheetOpen]);
}

/** `scrollIntoView` would also move what lies around the list, since the sheet is still below the window. */
function scrollIntoSight(cell: HTMLElement): void {
  const list = cell.closest('.scroller');
  if (!list) return;
  const [row, room] = [cell.getBoundingClientRect(), list.getBoundingClientRect()];
  if (row.top >= room.top && row.bottom <= room.bottom) return;
  list.scrollTop += row.top - room.top - (room.height - row.height) / 2;
}
