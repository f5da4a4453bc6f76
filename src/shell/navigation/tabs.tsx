// Which component shows which tab.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { TAB_ROUTE_LABEL } from '#core/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/useSafeAreaStore.ts';
import { HomePage } from '#shell/home/HomePage.tsx';
import { rootNavigation } from '#shell/services/rootNavigation.ts';
import type { TabRoutes } from '#shell/services/RootRoutes.ts';
import { useUser } from '#shell/services/useStores.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import css from './OpenPage.module.css';
import { NotYetBuilt } from './OpenPage.tsx';

interface OpenTabProps {
  route: { name: keyof TabRoutes };
  children?: ReactNode;
}

/** Stands where a tab is still to be built. */
function OpenTab({ route, children }: OpenTabProps) {
  const top = useSafeAreaStore((store) => store.top);
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  return (
    <div className={css.tab} style={{ paddingTop: top, paddingBottom: tabBarHeight }}>
      <h1>{TAB_ROUTE_LABEL[route.name]}</h1>
      <NotYetBuilt />
      {children}
    </div>
  );
}

/** A wide window has no other way to sign in. */
const OpenMineTab = observer(function OpenMineTab({ route }: OpenTabProps) {
  const { isFormal } = useUser();
  return (
    <OpenTab route={route}>
      {!isFormal && <ZButton title="点击登录" onPress={() => rootNavigation.navigate('LoginPage')} />}
    </OpenTab>
  );
});

export const tabs = { Home: HomePage, Week: OpenTab, Month: OpenTab, Mine: OpenMineTab };
