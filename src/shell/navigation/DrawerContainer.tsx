// Lays the home drawer over the pages.
import { observer } from 'mobx-react-lite';
import { memo, useEffect, useState } from 'react';
import { Drawer } from '#platform/screen/layers/Drawer.tsx';
import { DrawerHeader } from '#shell/home/DrawerHeader.tsx';
import { DrawerTaskList } from '#lists/drawer/DrawerTaskList.tsx';
import { DrawerProvider, DrawerStore, useAuxPaneVisible } from '#services/home/DrawerStore.ts';
import { HOME_SIDEBAR_WIDTH } from '#ui/controls/layoutWidths.ts';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { AppNavigator } from './AppNavigator.tsx';
import css from './DrawerContainer.module.css';

/** Of a narrow window. */
const PART_OF_WINDOW = 0.8;

/**
 * Owns the drawer's store and shares it through the provider with the panel and the pages alike,
 * so a press in either reaches the same drawer.
 */
export const DrawerContainer = observer(function DrawerContainer() {
  // The function form creates the store once for each mount. A new one at a later render would
  // forget the open state and the chosen page.
  const [drawer] = useState(() => new DrawerStore());
  const { width, isWide } = useWindowClass();
  const isSidebarShown = useAuxPaneVisible();
  // Once the sidebar is shown, an open drawer is closed, so it isn't found open when the window
  // later becomes too narrow for the sidebar.
  useEffect(() => {
    if (isSidebarShown) drawer.setShowDrawer(false);
  }, [drawer, isSidebarShown]);
  // The open state lives in the store: isOpen reads it, and onChange writes back what a gesture in
  // the drawer does. A narrow window of 400 pixels gives a panel of 320; a wide one has the fixed
  // sidebar width.
  return (
    <DrawerProvider value={drawer}>
      <Drawer
        isOpen={drawer.showDrawer}
        onChange={(isOpen) => drawer.setShowDrawer(isOpen)}
        onTransitionEnd={(isOpen) => {
          // Reported when the closing movement has ended, which is later than showDrawer turning
          // false. The end of an opening is passed over.
          if (!isOpen) drawer.reportClosed();
        }}
        isSwipeEnabled={drawer.swipeEnabled && !isSidebarShown}
        width={isWide ? HOME_SIDEBAR_WIDTH : width * PART_OF_WINDOW}
        label="侧栏"
        panel={<HomeDrawer />}
      >
        <AppNavigator />
      </Drawer>
    </DrawerProvider>
  );
});

/** The user, and below them the pages of the home tab. */
const HomeDrawer = memo(function HomeDrawer() {
  // Has no props, so memo keeps it from being drawn again when the container renders for a resize
  // or an opening. Its parts must therefore follow the store by themselves.
  return (
    <PaneSizeProvider className={css.drawer}>
      <DrawerHeader />
      <DrawerTaskList />
    </PaneSizeProvider>
  );
});
