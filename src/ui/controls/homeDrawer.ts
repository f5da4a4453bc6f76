// What the bars of the home pages show of the drawer. The shell owns the drawer and fills this.
import type { ComponentType } from 'react';
import { port } from '#platform/port.ts';

export const homeDrawer = port<{
  /** Opens and closes the drawer; 44 by 44. */
  DrawerControlButton: ComponentType;
  /** The title of the page that the drawer chose, empty where a page brings its own. */
  useDrawerType: () => string;
}>('homeDrawer');
