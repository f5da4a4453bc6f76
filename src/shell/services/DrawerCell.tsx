// One row of the home drawer, or of the sidebar that takes its place in a wide window.
import type { ReactNode } from 'react';
import css from './DrawerCell.module.css';
import { useDrawerSidebar } from './useDrawerSidebar.ts';

interface DrawerCellProps {
  title: string;
  isSelected?: boolean;
  onPress: () => void;
  renderLeft?: () => ReactNode;
  renderRight?: () => ReactNode;
  testID?: string;
}

export function DrawerCell({ title, isSelected, onPress, renderLeft, renderRight, testID }: DrawerCellProps) {
  const isInSidebar = useDrawerSidebar() !== null;
  return (
    <button
      type="button"
      className={`flush ${css.cell}`}
      data-sidebar={isInSidebar}
      data-testid={testID}
      aria-current={isSelected ? 'page' : undefined}
      onClick={onPress}
    >
      {renderLeft?.()}
      <span className={css.title}>{title}</span>
      {renderRight?.()}
    </button>
  );
}
