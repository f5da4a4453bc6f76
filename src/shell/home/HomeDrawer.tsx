// What the drawer holds: the user, and below them the pages of the home tab.
import { memo } from 'react';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { DrawerHeader } from './DrawerHeader.tsx';
import { DrawerTaskList } from './DrawerTaskList.tsx';
import css from './HomeDrawer.module.css';

export const HomeDrawer = memo(function HomeDrawer() {
  return (
    <PaneSizeProvider className={css.drawer}>
      <DrawerHeader />
      <DrawerTaskList />
    </PaneSizeProvider>
  );
});
