// Which component shows which tab.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { TAB_ROUTE_LABEL } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { HomePage } from '#shell/home/HomePage.tsx';
import css from '#shell/navigation/UnbuiltPage.module.css';
import { NotYetBuilt } from '#shell/navigation/UnbuiltPage.tsx';
import { rootNavigation, type TabRoutes } from '#shell/services/RootRoutes.ts';
import { useUser } from '#shell/services/useStores.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';

interface UnbuiltTabProps {
  route: { name: keyof TabRoutes };
  children?: ReactNode;
}

/** Stands where a tab is still to be built. */
function UnbuiltTab({ route, children }: UnbuiltTabProps) {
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

/** A wide window has no other way to sign in, and to the account. */
const UnbuiltMineTab = observer(function UnbuiltMineTab({ route }: UnbuiltTabProps) {
  const { isFormal } = useUser();
  return (
    <UnbuiltTab route={route}>
      {isFormal ? (
        <ZButton title="账户信息" onPress={() => rootNavigation.navigate('PersonalPage')} />
      ) : (
        <ZButton title="点击登录" onPress={() => rootNavigation.navigate('LoginPage')} />
      )}
    </UnbuiltTab>
  );
});

export const tabs = { Home: HomePage, Week: UnbuiltTab, Month: UnbuiltTab, Mine: UnbuiltMineTab };
