// The tabs as a column of icons, with the search above them.
import { TAB_ICON_SIZE, TAB_ROUTE_LABEL } from '#core/tabBarMetrics.ts';
import { ROUTE_TAB_ICON, TabBarGlyph } from '#shell/services/TabBarGlyph.tsx';
import { pressSearch, pressTab, type MainTabs } from '#shell/services/tabPresses.ts';
import css from './IconRail.module.css';

/**
 * Maps the tab names to buttons and marks the one at `tabs.index`; a press goes through
 * `pressTab`, and the new index comes back as a prop. The search stands outside the `tablist`
 * because it opens a page over `rootNavigation` and is never the selected tab. Pressing the tab in
 * front selects nothing again.
 */
export const IconRail = (tabs: MainTabs) => (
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
