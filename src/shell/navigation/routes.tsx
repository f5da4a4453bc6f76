// Which component shows which page of the main stack. What is rarely opened is loaded on demand.
import { TaskCategoryDetailPage } from '#lists/detail/TaskCategoryDetailPage.tsx';
import type { ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { minePaneScreens } from '#settings/profile/MineDetailPane.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { detailScreens } from '#shell/tabs/detailScreens.tsx';
import { TabScreen } from '#shell/tabs/TabScreen.tsx';
import { CommonWebPage } from './CommonWebPage.tsx';
import { onDemand } from '#services/onDemand.tsx';

/**
 * The start page, HomeTab, is imported directly and so is there without a wait. An import inside
 * onDemand runs when its loader is called, and the wrapper is made once here, so a page's
 * component type stays the same between renders. An entry is a component, or an object that adds a
 * transition, as for DiaryMemoryPage. The key is the name to navigate to and may differ from the
 * export: GetVerifyCode shows BindPhonePage. One module can serve two names, as with MoreSetting
 * and Setting. Later keys win over earlier ones, so an entry below a spread replaces one of the
 * same name in it.
 */
export const routes: ScreenTable<RootRoutes> = {
  HomeTab: TabScreen,
  ...detailScreens,
  DiaryMemoryPage: {
    component: onDemand(async () => (await import('#diary/memories/DiaryMemoryPage.tsx')).DiaryMemoryPage),
    transition: 'fade',
  },
  ...minePaneScreens,
  ChangelogPage: onDemand(async () => (await import('#settings/about/ChangelogPage.tsx')).ChangelogPage),
  SuggestionList: onDemand(
    async () => (await import('#settings/feedback/SuggestionList.tsx')).SuggestionList,
  ),
  SuggestionDetail: onDemand(
    async () => (await import('#settings/feedback/SuggestionDetail.tsx')).SuggestionDetail,
  ),
  WidgetManagePage: onDemand(async () => (await import('#settings/WidgetManagePage.tsx')).WidgetManagePage),
  MoreSetting: onDemand(async () => (await import('#settings/preferences/MoreSetting.tsx')).MoreSetting),
  Setting: onDemand(async () => (await import('#settings/preferences/MoreSetting.tsx')).Setting),
  HomeSearch: onDemand(async () => (await import('#search/HomeSearch.tsx')).HomeSearch),
  NotificationListPage: onDemand(
    async () => (await import('#settings/inbox/NotificationListPage.tsx')).NotificationListPage,
  ),
  AnnouncementDetailPage: onDemand(
    async () => (await import('#settings/inbox/AnnouncementDetailPage.tsx')).AnnouncementDetailPage,
  ),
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
  NoteHistory: onDemand(async () => (await import('#journal/history/NoteHistory.tsx')).NoteHistory),
  Day: onDemand(async () => (await import('#journal/DayScreen.tsx')).DayScreen),
  WeekReportCreate: onDemand(
    async () => (await import('#journal/report/WeekReportCreate.tsx')).WeekReportCreate,
  ),
  ShareTaskDetail: onDemand(async () => (await import('#journal/share/ShareTaskDetail.tsx')).ShareTaskDetail),
  ShareReviewPoster: onDemand(
    async () => (await import('#journal/share/ShareReviewPoster.tsx')).ShareReviewPoster,
  ),
  LoginPage: onDemand(async () => (await import('#login/LoginPage.tsx')).LoginPage),
  QrScannerPage: onDemand(async () => (await import('#login/scanner/QrScannerPage.tsx')).QrScannerPage),
  GetVerifyCode: onDemand(async () => (await import('#login/BindPages.tsx')).BindPhonePage),
  BindEmailPage: onDemand(async () => (await import('#login/BindPages.tsx')).BindEmailPage),
  DiaryListPage: onDemand(async () => (await import('#diary/list/DiaryListScene.tsx')).DiaryListPage),
  EmailVerifyPage: onDemand(async () => (await import('#diary/lock/EmailVerifyPage.tsx')).EmailVerifyPage),
  PasswordSettingPage: onDemand(
    async () => (await import('#diary/lock/privacyPages.tsx')).PasswordSettingPage,
  ),
  ExperimentalFeatures: onDemand(
    async () => (await import('#settings/sync/ExperimentalFeaturesPage.tsx')).ExperimentalFeaturesPage,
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
  CustomThemeListPage: onDemand(
    async () => (await import('#themes/own/CustomThemeListPage.tsx')).CustomThemeListPage,
  ),
  CustomThemePage: onDemand(async () => (await import('#themes/own/CustomThemePage.tsx')).CustomThemePage),
  NotificationsPage: onDemand(
    async () => (await import('#devtools/NotificationsPage.tsx')).NotificationsPage,
  ),
  RealmWriteTestPage: onDemand(
    async () => (await import('#devtools/database/RealmWriteTestPage.tsx')).RealmWriteTestPage,
  ),
  VerifyCodeTestPage: onDemand(
    async () => (await import('#devtools/codes/VerifyCodeTestPage.tsx')).VerifyCodeTestPage,
  ),
  SyncTestPage: onDemand(async () => (await import('#devtools/sync/SyncTestPage.tsx')).SyncTestPage),
  TestCarousel: onDemand(async () => (await import('#devtools/pill/TestCarousel.tsx')).TestCarousel),
  SkiaBlurDemo: onDemand(async () => (await import('#devtools/blur/SkiaBlurDemo.tsx')).SkiaBlurDemo),
  TestPage: onDemand(async () => (await import('#devtools/TestPage.tsx')).TestPage),
  SyncErrorLogs: onDemand(
    async () => (await import('#settings/sync/SyncErrorLogsPage.tsx')).SyncErrorLogsPage,
  ),
};
