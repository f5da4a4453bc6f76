// The first tab. Which page it shows is chosen in the drawer.
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#shell/services/BaseStore.ts';
import type { TabRoutes } from '#shell/services/RootRoutes.ts';
import { screenObserver } from '#shell/services/screenObserver.tsx';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { HomeContent } from './HomeContent.tsx';
import css from './HomePage.module.css';

export const HomePage = screenObserver<BaseStore, ScreenProps<TabRoutes, 'Home'>>(
  BaseStore,
  () => (
    <PaneSizeProvider className={css.pane}>
      <HomeContent />
    </PaneSizeProvider>
  ),
  { isRoot: true },
);
