// What the drawer's list area needs to know where it stands in the sidebar of a wide window. null: it is in the drawer.
import { createContext, useContext, type ReactNode } from 'react';

export interface DrawerSidebar {
  /** The home tab is in front: only then does one of the area's own rows count as selected. */
  active: boolean;
  /** Called after the user chose one of them. */
  onSelect: () => void;
  /** The rows of the other tabs, for the place after the first one. */
  renderTabRows: () => ReactNode;
}

export const DrawerSidebarContext = createContext<DrawerSidebar | null>(null);

export const useDrawerSidebar = (): DrawerSidebar | null => useContext(DrawerSidebarContext);
