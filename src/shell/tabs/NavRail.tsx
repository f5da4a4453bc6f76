// The tab bar of a wide window, at the left edge: a column of icons, or a whole sidebar where there is room for one.
import { observer } from 'mobx-react-lite';
import { TAB_ICON_SIZE, TAB_ROUTE_LABEL } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useAuxPaneVisible } from '#services/home/DrawerStore.ts';
import { ROUTE_TAB_ICON, TabBarGlyph } from '#services/TabBarGlyph.tsx';
import { NAV_RAIL_WIDTH, WIDE_SIDEBAR_WIDTH } from '#ui/controls/layoutWidths.ts';
import css from './NavRail.module.css';
import { pressSearch, pressTab, type MainTabs } from './tabPresses.ts';
import { WideSidebar } from './WideSidebar.tsx';

/** Layout pixels between the panel and the edges of the window. */
const GAP = 10;

export const NavRail = observer(function NavRail(tabs: MainTabs) {
  const hasRoom = useAuxPaneVisible();
  const top = useSafeAreaStore((store) => store.top);
  const bottom = useSafeAreaStore((store) => store.bottom);
  const left = useSafeAreaStore((store) => store.left);
  return (
    <div
      className={css.column}
      style={{
        // A phone on its side has a left inset, and the icons no room to spare for it
        width: hasRoom ? WIDE_SIDEBAR_WIDTH : NAV_RAIL_WIDTH + left,
        padding: `${top + GAP}px ${GAP}px ${bottom + GAP}px ${left + GAP}px`,
      }}
    >
      <div className={css.panel}>{hasRoom ? <WideSidebar {...tabs} /> : <IconRail {...tabs} />}</div>
    </div>
  );
});

/** The tabs as a column of icons, with the search above them. */
const IconRail = (tabs: MainTabs) => (
  <nav className={css.rail}>
    <button type="button" className={css.item} aria-label="搜索" onClick={pressSearch}>
      <TabBarGlyph name="search" size={TAB_ICON_SIZE} />
    </button>
    <hr className={css.divider} />
    <div className={css.tabs} role="tablist" aria-orientation="vertical">
      {tabs.names.map((name, place) => (
        <button
          key={name}
          type="button"
          role="tab"
          aria-selected={place === tabs.index}
          className={css.item}
          onClick={() => pressTab(tabs, name)}
        >
          <TabBarGlyph name={ROUTE_TAB_ICON[name]} size={TAB_ICON_SIZE} focused={place === tabs.index} />
          {TAB_ROUTE_LABEL[name]}
        </button>
      ))}
    </div>
  </nav>
);
