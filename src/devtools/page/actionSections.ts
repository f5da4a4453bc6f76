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
import { rootNavigation } from '#shell/services/RootRoutes.ts';
import { askBefore } from './askBefore.ts';
import type { ActionSection } from './filterSections.ts';

export const ACTION_SECTIONS: readonly ActionSection[] = [
  {
    key: 'nav',
    title: '页面跳转',
    subtitle: '打开功能页或专项测试页',
    actions: [
      { key: 'note-history', label: '周记历史', onPress: () => rootNavigation.navigate('NoteHistory') },
      {
        key: 'diary-write',
        label: '写日记',
        onPress: () => rootNavigation.navigate('DiaryWritePage', { date: Date.now() }),
      },
      {
        key: 'notifications',
        label: '通知列表',
        onPress: () => rootNavigation.navigate('NotificationsPage'),
      },
      {
        key: 'verify-code',
        label: '验证码测试',
        onPress: () => rootNavigation.navigate('VerifyCodeTestPage'),
      },
      { key: 'sync-test', label: '同步测试页', onPress: () => rootNavigation.navigate('SyncTestPage') },
      {
        key: 'realm-write',
        label: 'Realm 写入测试',
        onPress: () => rootNavigation.navigate('RealmWriteTestPage'),
      },
      { key: 'blur', label: '毛玻璃测试', onPress: () => rootNavigation.navigate('SkiaBlurDemo') },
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
