// Which component shows which page of the main stack. What is rarely opened is loaded on demand.
import type { ScreenTable } from '#platform/screen/ScreenTable.ts';
import type { RootRoutes } from '#shell/services/RootRoutes.ts';
import { CommonWebPage } from '#shell/start/CommonWebPage.tsx';
import { detailScreens } from '#shell/wide/detailScreens.tsx';
import { onDemand } from './onDemand.tsx';
import { OpenPage } from './OpenPage.tsx';
import { OPEN_ROUTES, type OpenRoute } from './openRoutes.ts';
import { TabScreen } from './TabScreen.tsx';

const openPages = Object.fromEntries(Object.keys(OPEN_ROUTES).map((name) => [name, OpenPage])) as Record<
  OpenRoute,
  typeof OpenPage
>;

export const routes: ScreenTable<RootRoutes> = {
  HomeTab: TabScreen,
  ...openPages,
  ...detailScreens,
  DiaryMemoryPage: { component: OpenPage, transition: 'fade' },
  CommonWebPage,
  TaskListAll: onDemand(async () => (await import('#tasklist/all/TaskListAll.tsx')).TaskListAll),
  LoginPage: onDemand(async () => (await import('#account/pages/LoginPage.tsx')).LoginPage),
  QrScannerPage: onDemand(
    async () => (await import('#account/pages/scanner/QrScannerPage.tsx')).QrScannerPage,
  ),
};
