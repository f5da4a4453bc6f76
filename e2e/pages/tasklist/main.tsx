// A page for browser tests: the task list of the inbox with sample tasks. "?dark" shows it dark, "?count=2000" adds that
// many, "?rows" shows rows of other screens instead, and "?lists" the user's lists.
import { createRoot } from 'react-dom/client';
import { toast } from '#core/ports.ts';
import { Task } from '#core/schema/Task.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { DatabaseProvider } from '#platform/objectdb/useDatabase.ts';
import { observeRecords } from '#platform/objectdb/observeRecords.ts';
import { NavigationRef } from '#platform/screen/navigation/NavigationCommands.ts';
import { StackNavigator } from '#platform/screen/navigation/StackNavigator.tsx';
import { BatchEditProvider } from '#services/home/BatchEditProvider.tsx';
import { createStoreContext, storeContext, storesWithoutUser } from '#services/useStores.ts';
import { VKBottomModal, VKBottomSheetModal } from '#services/dialogs/VKBottomSheetModal.tsx';
import { VKDialog } from '#services/dialogs/VKDialog.tsx';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { TaskListScene } from '#tasklist/sections/TaskListScene.tsx';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { Toaster } from '#ui/overlays/Toaster.tsx';
import { applyTheme } from '#ui/theme/applyTheme.ts';
import { THEME_MAIN, THEME_MAIN_DARK } from '#ui/theme/palettes.ts';
import { makeThemeI } from '#ui/theme/ThemeRecord.ts';
import { addSampleTasks, dayFromNow } from './addSampleTasks.ts';
import { addSampleLists, ListsPage } from './ListsPage.tsx';
import { RowsPage } from './RowsPage.tsx';
import '#ui/theme/tokens.css';
import '#ui/theme/base.css';

/**
 * Prepares all that the task list needs in one run of the module, then renders it. The title
 * accessor is wrapped to count reads, the theme comes from the address, the device and toast ports
 * are filled, and a test database is opened and given samples. Rendering comes last because the
 * providers need the opened database and its user. The functions on `globalThis` let a browser
 * test change records from outside React while the page is shown.
 */
declare global {
  /** How often a row has read its task's title, which it does whenever it is drawn. */
  var rowsDrawn: number;
  /** As if a sync had brought it; `days` from today on. */
  var receiveTask: (title: string, days: number) => void;
  /** The same for another title of the first task. */
  var receiveTitle: (title: string) => void;
}

// Has to be a number before the first read of a title: adding 1 to undefined would give NaN from
// then on.
globalThis.rowsDrawn = 0;
/**
 * The accessor sits one step further up the prototype chain than `Task.prototype`, so the property
 * defined next shadows it and can still call it.
 */
const title = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(Task.prototype), 'title')!;
// Counts reads from anywhere, not just from rows, so a test should compare the number before and
// after an action.
Object.defineProperty(Task.prototype, 'title', {
  get(this: Task) {
    globalThis.rowsDrawn += 1;
    return title.get!.call(this) as string;
  },
  // Needed although it adds nothing: with a getter alone, assigning a title would throw in a
  // module.
  set(this: Task, text: string) {
    title.set!.call(this, text);
  },
});

interface Routes {
  List: undefined;
  Rows: undefined;
  Lists: undefined;
}

const query = new URLSearchParams(location.search);
const isDark = query.has('dark');
const theme = makeThemeI(isDark ? THEME_MAIN_DARK : THEME_MAIN, isDark);
applyTheme(theme);
device.fill(createMemoryDevice());
toast.fill({ error: showToastError, success: showToastSuccess, info: showToastInfo });
observeRecords();
/**
 * The module waits here, so nothing below runs before the database is open.
 */
const { realm, user } = await openTestRealm();
// Without "count" the query gives null, which `Number` turns into 0. Text that is no number
// becomes NaN, and the loop over it ends at once, so no tasks are added either.
addSampleTasks(realm, Number(query.get('count')));
addSampleLists(realm);

// 0 is today and -1 yesterday. The day is passed without a time.
globalThis.receiveTask = (title, days) => void addTask(dayFromNow(days), { title });
// "First" is the first in the database's own collection, which need not be the top row on the
// screen.
globalThis.receiveTitle = (text) => realm.write(() => (realm.objects(Task).items[0]!.title = text));

const { diaryLockStore, featureConfigStore } = storesWithoutUser;
const stores = createStoreContext({ user, diaryLockStore, featureConfigStore }, { record: theme });
const navigationRef = new NavigationRef<Routes>();
const List = () => (
  <div style={{ display: 'flex', height: '100%', paddingTop: 68 }}>
    <BatchEditProvider>
      <TaskListScene bottomInset={89} />
    </BatchEditProvider>
  </div>
);

// If the address has both "rows" and "lists", "rows" wins.
createRoot(document.getElementById('root')!).render(
  <DatabaseProvider value={realm}>
    <storeContext.Provider value={stores}>
      <StackNavigator<Routes>
        screens={{ List, Rows: RowsPage, Lists: ListsPage }}
        start={[{ name: query.has('rows') ? 'Rows' : query.has('lists') ? 'Lists' : 'List' }]}
        navigationRef={navigationRef}
      />
      <VKBottomModal />
      <VKDialog />
      <VKBottomSheetModal />
    </storeContext.Provider>
    <Toaster />
  </DatabaseProvider>,
);
