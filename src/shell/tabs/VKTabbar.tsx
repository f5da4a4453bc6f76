// The tab bar of a narrow window: a pill that floats over the content, and a round search button beside it.
import { TAB_ICON_SIZE, TAB_ROUTE_LABEL } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { ROUTE_TAB_ICON, TabBarGlyph } from '#services/TabBarGlyph.tsx';
import { TabBarMaterial } from '#services/TabBarMaterial.tsx';
import { pressSearch, pressTab, type MainTabs } from './tabPresses.ts';
import css from './VKTabbar.module.css';

/**
 * Draws the selected tab's marker purely from `names` and `index`, and hands each press to
 * `pressTab` or `pressSearch`, keeping no state of its own. The indicator is one tab's share of
 * the width, and a percentage in `translate` counts from the element's own width, so `index * 100`
 * moves it by whole tabs. With four tabs and index 2 it is 25% wide and shifted by 200%, which
 * puts its left edge at the middle.
 */
export function VKTabbar(tabs: MainTabs) {
  const { names, index } = tabs;
  // Becomes the bar's bottom margin, so the pill floats above the system's inset.
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <nav className={css.bar} style={{ marginBottom: insetBottom }}>
      <TabBarMaterial className={css.pill} role="tablist">
        <div
          className={css.indicator}
          style={{ width: `${100 / names.length}%`, translate: `${index * 100}%` }}
        />
        {names.map((name, place) => (
          <button
            key={name}
            type="button"
            role="tab"
            aria-selected={place === index}
            className={css.tab}
            onClick={() => pressTab(tabs, name)}
          >
            <TabBarGlyph name={ROUTE_TAB_ICON[name]} size={TAB_ICON_SIZE} focused={place === index} />
            {TAB_ROUTE_LABEL[name]}
          </button>
        ))}
      </TabBarMaterial>
      <TabBarMaterial className={css.find}>
        <button type="button" aria-label="搜索" onClick={pressSearch}>
          <TabBarGlyph name="search" size={TAB_ICON_SIZE} />
        </button>
      </TabBarMaterial>
    </nav>
  );
}
