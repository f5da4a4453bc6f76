// Which component shows which page of the main stack. What is rarely opened is loaded on demand.
import { TaskCategoryDetailPage } from '#lists/detail/TaskCategoryDetailPage.tsx';
import type { ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import type { RootRoutes } from '#shell/services/RootRoutes.ts';
import { detailScreens } from '#shell/tabs/detailScreens.tsx';
import { TabScreen } from '#shell/tabs/TabScreen.tsx';
import { CommonWebPage } from './CommonWebPage.tsx';
import { onDemand } from '#shell/services/onDemand.tsx';
import { UnbuiltPage } from './UnbuiltPage.tsx';
import { UNBUILT_ROUTES, type UnbuiltRoute } from './unbuiltRoutes.ts';

const unbuiltPages = Object.fromEntries(
  Object.keys(UNBUILT_ROUTES).map((name) => [name, UnbuiltPage]),
) as Record<UnbuiltRoute, typeof UnbuiltPage>;

export const routes: ScreenTable<RootRoutes> = {
  HomeTab: TabScreen,
  ...unbuiltPages,
  ...detailScreens,
  DiaryMemoryPage: { component: UnbuiltPage, transition: 'fade' },
  CommonWebPage,
  TaskListAll: onDemand(async () => (await import('#tasklist/all/TaskListAll.tsx')).TaskListAll),
  BatchEditPage: onDemand(async () => (await import('#taskedit/batch/BatchEditPage.tsx')).BatchEditPage),
  ExpiredTasksPage: onDemand(
    async () => (await import('#taskedit/expired/ExpiredTasksPage.tsx')).ExpiredTasksPage,
  ),
  TagManagerPage: onDemand(async () => (await import('#taskedit/tags/TagManagerPage.tsx')).TagManagerPage),
  TaskCategoryListPage: onDemand(
    async () => (await import('#lists/TaskCategoryListPage.tsx')).TaskCategoryListPage,
  ),
  TaskCategoryDetailPage,
  NoteCreatePage: onDemand(async () => (await import('#journal/NoteCreatePage.tsx')).NoteCreatePage),
  AnniversaryPage: onDemand(
    async () => (await import('#diary/anniversaries/AnniversaryScene.tsx')).AnniversaryPage,
  ),
  AnniversaryCreatePage: onDemand(
    async () => (await import('#diary/anniversaries/AnniversaryCreatePage.tsx')).AnniversaryCreatePage,
  ),
  LoginPage: onDemand(async () => (await import('#account/pages/LoginPage.tsx')).LoginPage),
  QrScannerPage: onDemand(
    async () => (await import('#account/pages/scanner/QrScannerPage.tsx')).QrScannerPage,
  ),
  PersonalPage: onDemand(async () => (await import('#account/pages/PersonalPage.tsx')).PersonalPage),
  GetVerifyCode: onDemand(async () => (await import('#account/pages/BindPages.tsx')).BindPhonePage),
  BindEmailPage: onDemand(async () => (await import('#account/pages/BindPages.tsx')).BindEmailPage),
  EmailVerifyPage: onDemand(async () => (await import('#diary/lock/EmailVerifyPage.tsx')).EmailVerifyPage),
  PasswordSettingPage: onDemand(
    async () => (await import('#diary/lock/privacyPages.tsx')).PasswordSettingPage,
  ),
  PrivacyPage: onDemand(async () => (await import('#diary/lock/privacyPages.tsx')).PrivacyPage),
  ExperimentalFeatures: onDemand(
    async () => (await import('#sync/pages/ExperimentalFeaturesPage.tsx')).ExperimentalFeaturesPage,
  ),
  SetThemePage: onDemand(async () => (await import('#themes/settings/SetThemePage.tsx')).SetThemePage),
  OfficialThemeSetPage: onDemand(
    async () => (await import('#themes/sets/OfficialThemeSetPage.tsx')).OfficialThemeSetPage,
  ),
  ThemeSetPreviewPage: onDemand(
    async () => (await import('#themes/sets/ThemeSetPreviewPage.tsx')).ThemeSetPreviewPage,
  ),
  ThemeMarketDetailPage: onDemand(
    async () => (await import('#themes/market/ThemeMarketDetailPage.tsx')).ThemeMarketDetailPage,
  ),
  SyncErrorLogs: onDemand(async () => (await import('#sync/pages/SyncErrorLogsPage.tsx')).SyncErrorLogsPage),
};
