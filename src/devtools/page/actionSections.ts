// Every action of the developers' page. A new one is an entry here.
import { logoutUser } from '#account/logoutUser.ts';
import {
  clearKeyValue,
  deleteLocalDatabase,
  KEY_VALUE_NAME,
  resetLocalAccount,
} from '#devtools/account/localResets.ts';
import { reportRecurringSort, writeStoreScreenshots, writeTestDiaries } from '#devtools/data/dataActions.ts';
import { TaskBlock } from '#devtools/data/TaskBlock.tsx';
import type { RouteArguments, RouteName } from '#platform/screen/navigation/Route.ts';
import { rootNavigation, type RootRoutes } from '#services/RootRoutes.ts';
import { readThemeSets } from '#themes/market/marketReplies.ts';
import { getThemeSetList } from '#themes/market/themeMarket.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { askBefore } from './askBefore.ts';
import type { ActionSection, TestAction } from './filterSections.ts';

/**
 * The page's arguments are fixed when the list is built and typed by its route, so a wrong one
 * doesn't compile. An action that needs a value from the moment of the press is written out
 * instead, such as `diary-write`.
 */
const opens = <Name extends RouteName<RootRoutes>>(
  key: string,
  label: string,
  ...page: RouteArguments<RootRoutes, Name>
): TestAction => ({ key, label, onPress: () => rootNavigation.navigate(...page) });

/** The first that the server offers. */
async function openMarketTheme(): Promise<void> {
  // The detail page needs the id of a theme the server has, so the list is fetched at the press.
  // An empty list gives no `first` and ends in the toast.
  const [first] = readThemeSets(await getThemeSetList({}));
  if (first) rootNavigation.navigate('ThemeMarketDetailPage', { themeId: first.light._id });
  else showToastError({ text1: '服务器没有主题' });
}

/**
 * `filterSections` searches the title, subtitle, labels and `blockWords`, so these words also
 * decide what the filter finds. Unfiltered, the data section counts 3: two actions and its
 * `Block`, which without `blockWords` would have `showsBlock` false and not be counted.
 */
export const ACTION_SECTIONS: readonly ActionSection[] = [
  {
    key: 'nav',
    title: '页面跳转',
    subtitle: '打开功能页或专项测试页',
    actions: [
      opens('note-history', '周记历史', 'NoteHistory'),
      {
        key: 'diary-write',
        label: '写日记',
        // Taken at the press; through `opens` the time would be that of loading the module.
        onPress: () => rootNavigation.navigate('DiaryWritePage', { date: Date.now() }),
      },
      opens('notifications', '通知列表', 'NotificationsPage'),
      opens('verify-code', '验证码测试', 'VerifyCodeTestPage'),
      opens('sync-test', '同步测试页', 'SyncTestPage'),
      opens('realm-write', 'Realm 写入测试', 'RealmWriteTestPage'),
      opens('blur', '毛玻璃测试', 'SkiaBlurDemo'),
    ],
  },
  {
    key: 'no-entry',
    title: '没有入口的页面',
    subtitle: '只能从这里打开',
    actions: [
      opens('all-tasks', '全部任务', 'TaskListAll'),
      opens('task-lists', '我的清单', 'TaskCategoryListPage'),
      opens('diaries', '我的日记', 'DiaryListPage'),
      opens('anniversaries', '纪念日', 'AnniversaryPage'),
      opens('week-report', '周报生成', 'WeekReportCreate'),
      { key: 'market-theme', label: '主题预览', onPress: () => void openMarketTheme() },
      opens('widgets', '小组件管理', 'WidgetManagePage'),
      opens('sync-errors', '同步异常日志', 'SyncErrorLogs'),
      opens('more-settings', '更多设置', 'MoreSetting'),
      opens('settings', '设置（空白）', 'Setting'),
      opens('day', '日（空白）', 'Day'),
      opens('sync-pill', '同步进度演示', 'TestCarousel'),
    ],
  },
  {
    key: 'data',
    title: '造数据',
    subtitle: '往本地库写入测试内容',
    blockWords: ['任务', '日期', '1000', '创建任务'],
    Block: TaskBlock,
    actions: [
      { key: 'diaries', label: '生成测试日记', onPress: writeTestDiaries },
      { key: 'store-screenshots', label: '商店截图数据', onPress: writeStoreScreenshots },
    ],
  },
  {
    key: 'debug',
    title: '排查',
    subtitle: '看当前用户的周期任务属于哪种排序情况',
    actions: [{ key: 'print-recurring-sort', label: '打印周期任务排序', onPress: reportRecurringSort }],
  },
  {
    key: 'login',
    title: '登录',
    subtitle: '退出当前账号',
    actions: [
      {
        key: 'logout',
        label: '退出登录',
        // `askBefore` runs the callback from the sure button alone, so cancelling changes nothing;
        // with no `Shared.baseStore` there is no question and no logout either.
        onPress: () =>
          askBefore(
            { title: '退出登录', detail: '将退出当前账号。', sureText: '退出' },
            () => void logoutUser(),
          ),
      },
    ],
  },
  {
    key: 'danger',
    title: '危险操作',
    subtitle: '切换环境，或单独清缓存、删库',
    danger: true,
    actions: [
      {
        key: 'reset-account',
        label: '重置本地账号',
        danger: true,
        // The question promises an order: sign-in data and key-values first, then the database,
        // then a reload. It has to stay in step with `resetLocalAccount`.
        onPress: () =>
          askBefore(
            {
              title: '重置本地账号',
              detail: `先清掉登录信息和 ${KEY_VALUE_NAME}（包括上次环境），再删除当前用户的本地 Realm，然后刷新。这样不会按原账号把库重新拉回来。`,
              sureText: '重置',
            },
            () => void resetLocalAccount(),
          ),
      },
      {
        key: 'clear-storage',
        label: `清空 ${KEY_VALUE_NAME}`,
        danger: true,
        // The text sends the reader to another action by its label, so renaming the label of
        // `reset-account` has to be followed here.
        onPress: () =>
          askBefore(
            {
              title: '清空本地缓存',
              detail: `只清空 ${KEY_VALUE_NAME}，不删除 Realm，也不刷新应用。切换环境请用「重置本地账号」。`,
              sureText: '清空',
            },
            () => void clearKeyValue(),
          ),
      },
      {
        key: 'delete-realm',
        label: '删除本地 Realm',
        danger: true,
        // Unlike `reset-account`, the question says that the login stays, so the same account
        // fills the new database from the server after a reload.
        onPress: () =>
          askBefore(
            {
              title: '删除本地数据库',
              detail:
                '只删除当前用户的本机 Realm，登录信息还在。刷新后会按这个账号重新建库，并从服务器拉回数据。',
              sureText: '删除',
            },
            () => void deleteLocalDatabase(),
          ),
      },
    ],
  },
];
