// The tab bar of a wide window, at the left edge.
import { TAB_ICON_SIZE, TAB_ROUTE_LABEL } from '#core/tabBarMetrics.ts';
import { ROUTE_TAB_ICON, TabBarGlyph } from '#shell/services/TabBarGlyph.tsx';
import { pressTab, type TabBarProps } from '#shell/services/tabPresses.ts';

export const NavRail = (tabs: TabBarProps) => (
  <nav role="tablist" style={{ width: 88, display: 'grid', alignContent: 'center', justifyItems: 'center' }}>
    {tabs.names.map((name, place) => (
      <button
        key={name}
        type="button"
        role="tab"
        aria-selected={place === tabs.index}
        aria-label={TAB_ROUTE_LABEL[name]}
        style={{ padding: 13 }}
        onClick={() => pressTab(tabs, name)}
      >
        <TabBarGlyph name={ROUTE_TAB_ICON[name]} size={TAB_ICON_SIZE} focused={place === tabs.index} />
      </button>
    ))}
  </nav>
);
