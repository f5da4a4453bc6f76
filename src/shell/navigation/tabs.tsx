// Which component shows which tab.
import { TAB_ROUTE_LABEL } from '#core/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/useSafeAreaStore.ts';
import type { TabRoutes } from '#shell/services/RootRoutes.ts';
import { HomePage } from '#shell/home/HomePage.tsx';
import css from './OpenPage.module.css';
import { NotYetBuilt } from './OpenPage.tsx';

/** Stands where a tab is still to be built. */
function OpenTab({ route }: { route: { name: keyof TabRoutes } }) {
  const top = useSafeAreaStore((store) => store.top);
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  return (
    <div className={css.tab} style={{ paddingTop: top, paddingBottom: tabBarHeight }}>
      <h1>{TAB_ROUTE_LABEL[route.name]}</h1>
      <NotYetBuilt />
    </div>
  );
}

export const tabs = { Home: HomePage, Week: OpenTab, Month: OpenTab, Mine: OpenTab };
