// One row of the home drawer, or of the sidebar that takes its place in a wide window.
import { createContext, useContext, type ReactNode } from 'react';
import css from './DrawerCell.module.css';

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

/** What the list area needs to know where it stands in the sidebar. */
export interface DrawerSidebar {
  /** The home tab is in front: only then does one of the area's own rows count as selected. */
  active: boolean;
  /** Called after the user chose one of them. */
  onSelect: () => void;
  /** The rows of the other tabs, for the place after the first one. */
  renderTabRows: () => ReactNode;
}

/** null: the list area is in the drawer. */
export const DrawerSidebarContext = createContext<DrawerSidebar | null>(null);

export const useDrawerSidebar = (): DrawerSidebar | null => useContext(DrawerSidebarContext);
