// Which component shows which tab.
import { observer } from 'mobx-react-lite';
import { TAB_ROUTE_LABEL } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { MonthPage } from '#home/month/MonthPage.tsx';
import { WeekPage } from '#home/week/WeekPage.tsx';
import { HomePage } from '#shell/home/HomePage.tsx';
import css from '#shell/services/onDemand.module.css';
import { NotYetBuilt } from '#shell/navigation/UnbuiltPage.tsx';
import { rootNavigation } from '#shell/services/RootRoutes.ts';
import { useUser } from '#shell/services/useStores.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';

/** Stands where the tab is still to be built. A wide window has no other way to sign in, and to the account. */
const UnbuiltMineTab = observer(function UnbuiltMineTab() {
  const { isFormal } = useUser();
  const top = useSafeAreaStore((store) => store.top);
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  return (
    <div className={css.tab} style={{ paddingTop: top, paddingBottom: tabBarHeight }}>
      <h1>{TAB_ROUTE_LABEL.Mine}</h1>
      <NotYetBuilt />
      {isFormal ? (
        <ZButton title="账户信息" onPress={() => rootNavigation.navigate('PersonalPage')} />
      ) : (
        <ZButton title="点击登录" onPress={() => rootNavigation.navigate('LoginPage')} />
      )}
      <ZButton title="主题" onPress={() => rootNavigation.navigate('SetThemePage')} />
      <ZButton title="隐私与安全" onPress={() => rootNavigation.navigate('PasswordSettingPage')} />
    </div>
  );
});

export const tabs = { Home: HomePage, Week: WeekPage, Month: MonthPage, Mine: UnbuiltMineTab };
