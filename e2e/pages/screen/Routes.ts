// The routes of the test page.

export interface Routes {
  Home: undefined;
  Number: { value: number };
  Pager: undefined;
  Drawer: undefined;
  Tabs: undefined;
  Pane: undefined;
  Drag: undefined;
  Zoom: undefined;
  Keyboard: undefined;
}

export interface TabRoutes {
  First: undefined;
  Second: undefined;
}

export interface PaneRoutes {
  /**
   * A function as a parameter: it lets the root of the pane's stack change the state of the page
   * around it.
   */
  PaneRoot: { close: () => void };
  Detail: { id: string };
}
