// The app without its screens, as far as accounts reach: it restores the account or sets one up, opens its database and waits
// for its record. Each copy of the modules is a device of its own.
import { reaction } from 'mobx';
import { Api } from '#core/api/Api.ts';
import { syncWatchers, toast, type ToastContent } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { User } from '#core/schema/User.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { syncServices } from '#sync/syncServices.ts';
import { fetchUserRecord } from '#account/fetchUserRecord.ts';
import { installSession } from '#account/installSession.ts';
import { logoutUser } from '#account/logoutUser.ts';
import { NetworkRetry } from '#account/NetworkRetry.ts';
import { setUpAccount } from '#account/setUpAccount.ts';
import { LoginStore } from '#account/signIn/LoginStore.ts';
import { updateUserDoc } from '#account/userDocs.ts';
import { userStore } from '#account/userStore.ts';

export type TestApp = Awaited<ReturnType<typeof startTestApp>>;

export async function startTestApp(memory = createMemoryDevice()) {
  const toasts: string[] = [];
  const keep = ({ text1 = '' }: ToastContent) => void toasts.push(text1);
  device.fill(memory);
  toast.fill({ error: keep, success: keep, info: keep });
  syncWatchers.fill({ updateAutoUpload: () => {}, reinitializeListCleanup: () => {} });
  syncServices.fill({
    postSyncSteps: [],
    reports: {
      logSyncError: async () => {},
      reportErrorToServer: async () => {},
      reportMigrationErrorToServer: async () => {},
    },
  });
  installSession();
  await userStore.hydrate();

  const app = {
    memory,
    toasts,
    userStore,
    /** What the waiting screen shows. */
    gate: new NetworkRetry(setUpAccount),
    getUser,
    rename: (name: string) => Shared.realm!.write(() => updateUserDoc(getUser()!, { name })),
    newLoginStore: () => new LoginStore(() => {}),
    /** Any call with the account's token. */
    call: () => new Api().post('config/app'),
    logoutUser,
  };
  const openGate = async (qbid: string) => {
    app.gate = qbid === '' ? new NetworkRetry(setUpAccount) : await openDatabase(qbid);
    app.gate.start();
  };
  reaction(
    () => (userStore.hasAccount ? userStore.qbid : ''),
    (qbid) => void openGate(qbid),
    { fireImmediately: true },
  );
  return app;
}

/** The account's record, once it is here. */
const getUser = () => Shared.realm?.find(User, userStore.qbid) ?? null;

async function openDatabase(qbid: string): Promise<NetworkRetry> {
  const path = `/documents/db/${qbid}/qbtl.realm`;
  const database = await Database.open({ path, schema, schemaVersion: REALM_SCHEMA_VERSION });
  Shared.updateRealm(database);
  return new NetworkRetry(async () => {
    const isDone = await fetchUserRecord(database);
    Shared.updateUser(getUser());
    return isDone;
  });
}
