// The app without its screens, as far as accounts reach: it restores the account or sets one up, opens its database and waits
// for its record. Each copy of the modules is a device of its own.
import { reaction } from 'mobx';
import { Api } from '#core/api/Api.ts';
import { syncWatchers, toast, type ToastContent } from '#core/ports.ts';
import { openRealm } from '#core/records/openRealm.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { createTaskDoc } from '#core/records/taskDocs.ts';
import { Shared } from '#core/shared/Shared.ts';
import { Task } from '#core/schema/Task.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { syncServices } from '#sync/run/syncServices.ts';
import { deleteUser } from '#account/deleteUser.ts';
import { fetchUserRecord, updateUserDoc } from '#account/userRecord.ts';
import { installSession } from '#account/installSession.ts';
import { logoutUser } from '#account/logoutUser.ts';
import { NetworkRetry } from '#account/NetworkRetry.ts';
import { setUpAccount } from '#account/setUpAccount.ts';
import { LoginStore } from '#account/signIn/LoginStore.ts';
import { userStore } from '#account/userStore.ts';

const NEW_TASK = { status: 1, level: 0, repeat: 0 };

/**
 * Taken from what the function returns, so a member added to `app` needs no second declaration.
 */
export type TestApp = Awaited<ReturnType<typeof startTestApp>>;

/**
 * Fills the ports, restores the stored account and then lets the reaction at the end choose the
 * gate. Returns without waiting for that gate to finish, so a caller has to wait for the account
 * or its record itself.
 */
export async function startTestApp(memory = createMemoryDevice()) {
  const toasts: string[] = [];
  const keep = ({ text1 = '' }: ToastContent) => void toasts.push(text1);
  device.fill(memory);
  toast.fill({ error: keep, success: keep, info: keep });
  syncWatchers.fill({ watchChanges: () => {}, reinitializeListCleanup: () => {} });
  syncServices.fill({
    postSyncSteps: [],
    reports: {
      logSyncError: async () => {},
      reportErrorToServer: async () => {},
      reportMigrationErrorToServer: async () => {},
    },
    // Looks `fetch` up at each call, so a `fetch` that is replaced after the start is used as
    // well.
    transport: (...call) => fetch(...call),
  });
  installSession();
  // Has to be done before a gate starts: until the store has hydrated, `setUpAccount` gives false,
  // and the first attempt would be wasted.
  await userStore.hydrate();

  const app = {
    memory,
    toasts,
    userStore,
    /** What the waiting screen shows. */
    gate: new NetworkRetry(setUpAccount),
    getUser,
    // Needs an open database with the account's record in it; before that, `getUser` gives null.
    rename: (name: string) => Shared.realm!.write(() => updateUserDoc(getUser()!, { name })),
    addTask: (title: string, categoryId: string) =>
      Shared.realm!.write(() => createTaskDoc({ ...NEW_TASK, _id: newObjectId(), title, categoryId })),
    listedTasks,
    sync: () => SyncManager.getInstance().syncAll(),
    newLoginStore: () => new LoginStore(() => {}),
    /** Any call with the account's token. */
    call: () => new Api().post('config/app'),
    logoutUser,
    deleteUser,
  };
  // Replaces `app.gate`, so read it from `app` each time instead of keeping it. While a database
  // opens, the former gate is still there.
  const openGate = async (qbid: string) => {
    app.gate = qbid === '' ? new NetworkRetry(setUpAccount) : await openDatabase(qbid);
    app.gate.start();
  };
  // Runs at once for the restored state, then whenever the string changes. On a first start it is
  // '' and the gate sets up an account; the new id then changes the string, and the next gate
  // opens the database. A new token for the same id leaves the string alone and reopens nothing.
  reaction(
    () => (userStore.hasAccount ? userStore.qbid : ''),
    (qbid) => void openGate(qbid),
    { fireImmediately: true },
  );
  return app;
}

/** The account's record, once it is here. */
const getUser = () => Shared.realm?.find(User, userStore.qbid) ?? null;

/** The titles of the tasks in each list that the account belongs to, by the list's title. */
function listedTasks(): Record<string, string[]> {
  // Each listed id must have its `TaskCategory` here, or reading the title throws. Two lists with
  // the same title end up as one entry, holding the tasks of the later one.
  const database = Shared.realm!;
  const lists = database.objects(UserData).items.flatMap(({ openListIds }) => openListIds);
  const titlesIn = (list: string) =>
    activeObjects(database, Task)
      .filtered('categoryId == $0', list)
      .items.map(({ title }) => title);
  return Object.fromEntries(lists.map((id) => [database.find(TaskCategory, id)!.title, titlesIn(id)]));
}

/**
 * Opens the database once; the gate repeats only the fetch. `Shared.updateRealm` comes first
 * because `getUser` looks in `Shared.realm`. The user is read after each attempt, also after one
 * that gave false, and is null as long as there is no record.
 */
async function openDatabase(qbid: string): Promise<NetworkRetry> {
  const database = await openRealm(qbid);
  Shared.updateRealm(database);
  return new NetworkRetry(async () => {
    const isDone = await fetchUserRecord(database);
    Shared.updateUser(getUser());
    return isDone;
  });
}
