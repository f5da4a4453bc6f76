// A page for browser tests: the whole app, with handles for what no screen offers or what would take many steps.
import '../../../src/main.tsx';
import { appEvents } from '#core/shared/appEvents.ts';
import { EVENT_REFRESH_APP } from '#core/constants.ts';
import { session } from '#core/ports.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { dateFromDateOnly, getDeviceTimezone, moveDays } from '#core/dates/day.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { SyncStatus } from '#core/schema/bookkeeping.ts';
import type { ListNotification } from '#core/schema/ListNotification.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { Task } from '#core/schema/Task.ts';
import { SUB_LIST } from '#core/schema/TaskCategory.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { createModel, deleteModel } from '#core/records/recordLayer.ts';
import { createDiaryDoc } from '#core/records/journalDocs.ts';
import { savePreference } from '#core/records/preferenceDocs.ts';
import type { Preference } from '#core/schema/Preference.ts';
import { createEasyTaskListDoc, queryEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import type { RepeatInfo } from '#core/dates/repeat/repeatInfo.ts';
import { type Plain, toJSONPure } from '#core/records/plainData.ts';
import type { Changes } from '#core/records/recordLayer.ts';
import {
  type CheckItem,
  createTagDoc,
  queryTaskDoc,
  updateTaskDoc,
  type NewTask,
} from '#core/records/taskDocs.ts';
import { Shared } from '#core/shared/Shared.ts';
import { moveTargetOf } from '#lists/useCategoryFromTask.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { routes } from '#shell/navigation/routes.tsx';
import type { ListPickerRequest } from '#services/dialogs/CategoryListStore.ts';
import { openDiaryWrite, openTaskDetail } from '#services/openDetail.ts';
import { rootNavigation, type RootRoutes } from '#services/RootRoutes.ts';
import type { MoveTarget } from '#tasks/service/move.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { createThemeDoc } from '#themes/own/themeDocs.ts';
import { generateLightTheme } from '#ui/theme/generateTheme.ts';

type NeedsParams<Name extends keyof RootRoutes> = undefined extends RootRoutes[Name] ? never : Name;

/** For each page that can't open without parameters. */
const sampleParams: { [Name in keyof RootRoutes as NeedsParams<Name>]: () => RootRoutes[Name] } = {
  TaskDetail: () => ({
    taskid: addTask('2025-03-07', { title: '买牛奶', subTasks: [checkItem('全脂的')] })._id,
  }),
  MasterTaskDetail: () => ({ taskid: addSeries('2025-03-07', { repeat: 1 }, { title: '晨跑' }).master._id }),
  BatchEditPage: () => ({ source: { type: 'section', source: 'taskListScene' } }),
  TaskCategoryDetailPage: () => ({ eid: handles.addList('家里的事') }),
  DiaryWritePage: () => ({ date: Date.now() }),
  EmailVerifyPage: () => ({ mode: 'reset' }),
  NoteCreatePage: () => ({ weekStartDate: Date.now() }),
  ShareTaskDetail: () => sampleParams.TaskDetail(),
  ShareReviewPoster: () => ({
    review: {
      startDate: new Date(2025, 11, 29),
      mood: '团圆',
      stats: { taskTotal: 28, taskCompleted: 23, diaryCount: 4 },
      summary: {
        opening: '灯亮起来的一周。',
        body: '做完的 23 件事，一多半是为了新家。再忙，元宵那晚你还是收起手机，陪乐乐看完了整条街的花灯，慢慢走回来。',
        closing: '下一周，把周末留给湖边吧。',
      },
      highlights: ['元宵夜看花灯，乐乐许愿早点搬进新家', '橱柜图改到第三版，终于都点了头'],
    },
  }),
  SuggestionDetail: () => ({ sid: addFeedback() }),
  DiaryMemoryPage: () => {
    handles.addDiaries({ day: '2025-03-07', content: '晴，买了牛奶' });
    return { startDiaryId: '' };
  },
  HomeSearch: () => ({ keywords: '买' }),
  AnnouncementDetailPage: () => ({ item: announcement as Plain<ListNotification> }),
  CommonWebPage: () => ({ title: '服务协议', url: '/terms' }),
  ThemeSetPreviewPage: () => ({ setId: '000000000000000000030000' }),
  ThemeMarketDetailPage: () => ({ themeId: '000000000000000000020000' }),
};

const announcement = { type: 1001, title: '新版本', content: '更快了', actionUrl: 'https://example.com' };

function addFeedback(): string {
  const { _id } = currentOwner().realm.write(() =>
    createModel(Suggestion, {
      _id: newObjectId(),
      content: '周视图里能不能拖动任务？',
      toService: true,
      toClient: false,
    }),
  );
  return _id;
}

const checkItem = (title: string, status = 1): CheckItem => ({
  subId: newObjectId(),
  title,
  status,
  createdAt: new Date(),
  updatedAt: new Date(),
});

const handles = {
  checkItem,
  restart: (): void => appEvents.emit(EVENT_REFRESH_APP),
  /** Deletes this device's data and downloads it anew. */
  resetData: async (): Promise<boolean> => (await syncHandler.resetAndSync({ forceSync: true })).success,
  isSyncing: (): boolean => syncHandler.isSyncInProgress(),
  /** How many records of each class this device has. */
  countRecords(): Record<string, number> {
    const { realm } = currentOwner();
    const stored = realm.schema.filter(({ embedded }) => !embedded);
    return Object.fromEntries(stored.map((model) => [model.modelName, realm.objects(model).length]));
  },
  changeSettings: (changes: Changes<Preference>): boolean => savePreference(changes),
  signOut: (): Promise<void> => session.logoutUser(),
  /** `when` is "YYYY-MM-DD HH:mm", a bare day or null; gives the task's id. */
  addTask: (title: string, when: string | null, fields?: Partial<NewTask>): string =>
    addTask(when, { title, ...fields })._id,
  /** The same for a repeating one; gives the ids of its first occurrence and of its master. */
  addSeries(title: string, when: string, repeat: RepeatInfo, fields?: Partial<NewTask>): [string, string] {
    const { first, master } = addSeries(when, repeat, { title, ...fields });
    return [first._id, master._id];
  },
  /** Spread over so many days around today, and known to the server: nothing is uploaded. Resolves once they are stored. */
  async addManyTasks(count: number, days = 365): Promise<void> {
    const { realm, user } = currentOwner();
    realm.write(() => {
      for (let index = 0; index < count; index++) {
        const time = moveDays(new Date(), (index % days) - Math.floor(days / 2));
        const stamps = { createdAt: time, updatedAt: time, createdBy: user };
        const fields = {
          title: `任务 ${index}`,
          status: 1,
          level: 0,
          repeat: 0,
          time,
          sortTime: time.getTime(),
          timezone: getDeviceTimezone(),
          syncInfo: { status: SyncStatus.SYNCED },
        };
        realm.create(Task, { _id: newObjectId(), ...fields, ...stamps });
      }
    });
    await realm.saved();
  },
  /** Whether everything so far is stored. */
  saved: (): Promise<boolean> => currentOwner().realm.saved(),
  /** As if a sync had brought it. */
  receive: (taskId: string, changes: Changes<Task>): void =>
    currentOwner().realm.write(() => updateTaskDoc(queryTaskDoc(taskId)!, changes)),
  read: (taskId: string): Plain<Task> | null => toJSONPure(queryTaskDoc(taskId)),
  statusOf: (taskId: string): number | null | undefined => queryTaskDoc(taskId)?.status,
  openTaskDetail: (...target: Parameters<typeof openTaskDetail>): void => openTaskDetail(...target),
  /** Pages of the main stack. */
  pages: Object.keys(routes),
  /** Gives the list's id. */
  addList: (title: string, mainListId: string | null = null): string =>
    currentOwner().realm.write(() => {
      const type = mainListId ? SUB_LIST : null;
      return createEasyTaskListDoc({ _id: newObjectId(), title, type, mainListId })._id;
    }),
  /** Gives the tag's id. */
  addTag: (title: string): string =>
    currentOwner().realm.write(() => createTagDoc({ _id: newObjectId(), title, color: '#FAEBD7' }))._id,
  /** As if a sync had taken a list or sub-list away. */
  loseList: (id: string): void => currentOwner().realm.write(() => deleteModel(queryEasyTaskListDoc(id))),
  /** An entry for each, `day` "YYYY-MM-DD". */
  addDiaries(...entries: { day: string; content?: string; images?: string[] }[]): void {
    currentOwner().realm.write(() => {
      for (const { day, content = '', images = [] } of entries) {
        createDiaryDoc({
          _id: newObjectId(),
          dateString: day,
          date: dateFromDateOnly(day),
          content,
          images,
        });
      }
    });
  },
  /** Themes of the user's own, one for each address of a wallpaper. */
  addThemes: (...wallpapers: string[]): void =>
    currentOwner().realm.write(() => {
      for (const [index, phoneImg] of wallpapers.entries()) {
        const colors = generateLightTheme('#3E9B5F');
        createThemeDoc({ _id: newObjectId(), title: `主题 ${index + 1}`, colors, phoneImg });
      }
    }),
  /** The page of a day, "YYYY-MM-DD". */
  openDiary: (day: string): void => openDiaryWrite(dateFromDateOnly(day).getTime()),
  /** Opens the list picker and gives where the choice would move a task. */
  pickList: (request: ListPickerRequest): Promise<MoveTarget> =>
    new Promise((resolve) => {
      const { categoryListStore } = Shared.baseStore!;
      categoryListStore.show({
        ...request,
        onPressItem: (item) => void categoryListStore.hide().then(() => resolve(moveTargetOf(item))),
      });
    }),
  /** As if another device had chosen it; 0 is Sunday. */
  startWeekOn: (weekStartDay: 0 | 1 | 6): void => weekStartStore.onPreferenceUpdated({ weekStartDay }),
  /** Batch editing of a day, "YYYY-MM-DD". */
  editDay: (date: string): void =>
    rootNavigation.navigate('BatchEditPage', { source: { type: 'flat', source: 'todayTabs_date', date } }),
  openPage: (route: string): void =>
    Shared.navigationRef.navigate(route, sampleParams[route as keyof typeof sampleParams]?.()),
};

declare global {
  interface Window {
    app: typeof handles;
  }
}
window.app = handles;
