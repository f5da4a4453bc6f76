// The pages of the main stack with what each needs to open. A screen names its own as `ScreenProps<RootRoutes, 'TaskDetail'>`.
import type { Plain } from '#core/records/plainData.ts';
import type { ListNotification } from '#core/schema/ListNotification.ts';
import type { ThemeColors } from '#core/ports.ts';
import type { ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import { NavigationRef } from '#platform/screen/navigation/NavigationCommands.ts';

/** Which tasks the batch page lists. */
export type BatchEditSource =
  | { type: 'section'; source: 'taskListScene'; eid?: string; subEid?: string | null; isAll?: boolean }
  /** `date` is "YYYY-MM-DD". */
  | { type: 'flat'; source: 'todayTabs_date'; date: string };

/** What a theme of the user's own may begin with. */
export interface ThemeToClone extends Pick<
  ThemeRecord,
  'title' | 'isDark' | 'phoneImg' | 'cardOpacity' | 'imgOpacity' | 'isBlur' | 'imgBlur'
> {
  colors: Partial<ThemeColors>;
  originThemeId: string | null;
}

/** Ids are 24 hex digits, days epoch milliseconds. */
export interface RootRoutes {
  /** Holds the tabs; always the lowest page. */
  HomeTab: undefined;
  Day: undefined;
  WeekReportCreate: undefined;
  TaskDetail: { taskid: string };
  /** `taskid` is the master task's. */
  MasterTaskDetail: { taskid: string };
  /** Any time of the week; as a text when a link opened the page. `noteId` is for a journal that may not be the week's only one. */
  NoteCreatePage: { weekStartDate: number | string; noteId?: string };
  NoteHistory: undefined;
  AboutUs: undefined;
  ChangelogPage: undefined;
  /** Settings of notifications, not the inbox. */
  Notification: undefined;
  TagManagerPage: undefined;
  Setting: undefined;
  SuggestionPage: undefined;
  SuggestionList: undefined;
  SuggestionDetail: { sid: string };
  TaskListAll: undefined;
  PersonalPage: undefined;
  GetVerifyCode: undefined;
  BindEmailPage: undefined;
  EmailVerifyPage: { mode: string };
  TestPage: undefined;
  RealmWriteTestPage: undefined;
  VerifyCodeTestPage: undefined;
  SyncTestPage: undefined;
  MoreSetting: undefined;
  /** Without an id: a new one. */
  AnniversaryCreatePage: { aid?: string } | undefined;
  ShareTaskDetail: { taskid: string };
  CommonWebPage: { title: string; url: string };
  HomeSearch: { keywords?: string };
  TestCarousel: undefined;
  TaskCategoryDetailPage: { eid: string; initShowActionModal?: boolean };
  TaskCategoryListPage: undefined;
  /** The inbox of messages. */
  NotificationListPage: undefined;
  AnnouncementDetailPage: { item: Plain<ListNotification> };
  SetThemePage: undefined;
  OfficialThemeSetPage: undefined;
  ThemeSetPreviewPage: { setId: string };
  CustomThemeListPage: undefined;
  /** Neither: a new theme. `cloneFrom` is one to start from. */
  CustomThemePage: { themeId?: string; cloneFrom?: ThemeToClone } | undefined;
  ThemeMarketDetailPage: { themeId: string };
  LoginPage: undefined;
  BatchEditPage: { source: BatchEditSource };
  SyncErrorLogs: undefined;
  SyncManagement: undefined;
  ExperimentalFeatures: undefined;
  /** The pending notifications, for developers. */
  NotificationsPage: undefined;
  /** Of the day's entries the one with that id, else the one that all devices choose. */
  DiaryWritePage: { date: number; diaryId?: string };
  DiaryListPage: undefined;
  DiaryMemoryPage: { startDiaryId: string };
  PasswordSettingPage: undefined;
  ExpiredTasksPage: undefined;
  SkiaBlurDemo: undefined;
  InteractionPage: undefined;
  PrivacyPage: undefined;
  /** "taskCreatedOrder" points out that setting. */
  FeatureConfigPage: { highlight?: string } | undefined;
  ShareReviewPoster: { review: object };
  WidgetManagePage: undefined;
  QrScannerPage: undefined;
  AnniversaryPage: undefined;
}

/** In the order of the tab bar. */
export interface TabRoutes {
  Home: undefined;
  Week: undefined;
  Month: undefined;
  Mine: undefined;
}

/** The main stack, for code outside its screens that knows the routes. */
export const rootNavigation = new NavigationRef<RootRoutes>();
