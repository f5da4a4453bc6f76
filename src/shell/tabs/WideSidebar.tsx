// The tabs as a sidebar: the user, the search, and the drawer's rows with those of the other tabs among them.
import { DrawerHeader } from '#shell/home/DrawerHeader.tsx';
import { DrawerTaskList } from '#lists/drawer/DrawerTaskList.tsx';
import { FIRST_PAGE_MAP } from '#settings/FIRST_PAGE_MAP.ts';
import type { TabRoutes } from '#services/RootRoutes.ts';
import { DrawerCell, DrawerSidebarContext, type DrawerSidebar } from '#services/home/DrawerCell.tsx';
import { TabBarGlyph } from '#services/TabBarGlyph.tsx';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { pressSearch, pressTab, type MainTabs } from './tabPresses.ts';
import css from './WideSidebar.module.css';

/** The drawer's rows lead to the home tab, the user's to the profile. */
const hasNoRow = (name: keyof TabRoutes) => name !== 'Home' && name !== 'Mine';

export function WideSidebar(tabs: MainTabs) {
  const inFront = tabs.names[tabs.index];
  const sidebar: DrawerSidebar = {
    active: inFront === 'Home',
    onSelect: () => pressTab(tabs, 'Home'),
    renderTabRows: () =>
      tabs.names
        .filter(hasNoRow)
        .map((name) => (
          <DrawerCell
            key={name}
            title={FIRST_PAGE_MAP[name]}
            isSelected={inFront === name}
            onPress={() => pressTab(tabs, name)}
          />
        )),
  };
  return (
    <>
      <div className={css.user}>
        <DrawerHeader plain isSelected={inFront === 'Mine'} onPressUser={() => pressTab(tabs, 'Mine')} />
      </div>
      <button type="button" className={`small ${css.search}`} onClick={pressSearch}>
        <TabBarGlyph name="search" size={17} />
        搜索
      </button>
      <DrawerSidebarContext value={sidebar}>
        <PaneSizeProvider className={css.list}>
          <DrawerTaskList />
        </PaneSizeProvider>
      </DrawerSidebarContext>
    </>
  );
}
