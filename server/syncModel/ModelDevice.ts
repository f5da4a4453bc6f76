// A phone with the real sync engine. It may change its account, lose the network, be killed, and have a wrong clock.
import { Api } from '#core/api/Api.ts';
import { toast } from '#core/ports.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { User } from '#core/schema/User.ts';
import { fillSession } from '#core/testing/fillSession.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import type { Storage } from '#platform/objectdb/Storage.ts';
import { AutoUploadManager } from '#sync/triggers/AutoUploadManager.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { OpenListCleanupManager } from '#sync/OpenListCleanupManager.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import type { SyncReports } from '#sync/run/SyncRun.ts';
import { nextTurn, RunStopped, type SyncRun } from '#sync/run/SyncRun.ts';
import type { PostSyncStep } from '#sync/run/syncServices.ts';
import { alignCopies } from '#tasks/recurring/alignCopies.ts';
import { checkedAndCleanNotification, checkReminderInMonth } from '#tasks/reminders/checkReminderInMonth.ts';
import { ringSeriesAhead } from '#tasks/reminders/seriesAhead.ts';
import type { Chance } from './Chance.ts';
import type { FaultyNetwork } from './FaultyNetwork.ts';
import type { Actor, VirtualWorld } from './VirtualWorld.ts';

export interface ModelAccount {
  userId: ObjectId;
  token: string;
}

interface DeviceParts {
  world: VirtualWorld;
  chance: Chance;
  network: FaultyNetwork;
  /** Told of each database that the device opens. */
  onOpen: (database: Database) => void;
  /** Puts a fault into a run; a healthy engine gets it back as it is. */
  spoil: (run: SyncRun, device: ModelDevice) => SyncRun;
}

/** What lives as long as the app does: a kill ends all of it at once. */
interface Process {
  account: ModelAccount;
  database: Database;
  manager: SyncManager;
  watcher: AutoUploadManager;
}

const KILL_PROBABILITY = 0.03;
const HOST = 'http://localhost/api/';

const postSyncSteps: readonly PostSyncStep[] = [
  checkedAndCleanNotification,
  (run) => alignCopies(run.database, () => nextTurn(run)),
  ({ database, userId }) => checkReminderInMonth(database, database.find(User, userId), true),
  ({ database, userId }) => ringSeriesAhead(database, userId),
];

toast.fill({ info: () => {}, error: () => {}, success: () => {} });

export class ModelDevice implements Actor {
  skew = 0;
  process: Process | null = null;
  /** One for each account that was ever signed in. */
  readonly storages = new Map<ObjectId, Storage>();
  #isOffline = false;
  readonly #memory = createMemoryDevice({ now: Date.now });
  readonly #parts: DeviceParts;

  constructor(parts: DeviceParts) {
    this.#parts = parts;
  }

  get isOffline(): boolean {
    return this.#isOffline;
  }

  set isOffline(isOffline) {
    this.#isOffline = isOffline;
    this.#memory.network.set(!isOffline);
  }

  enter(): void {
    device.fill(this.#memory);
    const { account, database } = this.process ?? {};
    fillSession(() => account?.userId ?? '');
    SharedCommon.realm = database ?? null;
    SharedCommon.user = (account && database?.find(User, account.userId)) ?? null;
  }

  async signIn(account: ModelAccount): Promise<void> {
    const previous = this.process;
    this.kill();
    await previous?.database.close();
    const { userId } = account;
    const storage = this.storages.get(userId) ?? memoryStorage();
    this.storages.set(userId, storage);
    const path = `/app/db/${userId}/qbtl.realm`;
    const database = await Database.open({ path, schema, schemaVersion: REALM_SCHEMA_VERSION, storage });
    const manager = new SyncManager({
      startRun: () => this.#startRun(),
      postSyncSteps: () => postSyncSteps,
    });
    const watcher = new AutoUploadManager(manager, this.#clock());
    this.process = { account, database, manager, watcher };
    this.enter();
    this.#parts.onOpen(database);
    watcher.watch(database);
    new OpenListCleanupManager().reinitialize(database);
  }

  /** Nothing is closed or saved on the way. */
  kill(): void {
    this.process?.watcher.stop();
    this.process = null;
  }

  /** Killed, and opened again at once. */
  restart(): void {
    const { account } = this.process!;
    this.kill();
    this.#parts.world.after(1, () => this.signIn(account), this);
  }

  sync(): Promise<void> {
    return this.run((manager) => manager.syncAll());
  }

  async run(work: (manager: SyncManager) => Promise<unknown>): Promise<void> {
    try {
      if (this.process) await work(this.process.manager);
    } catch (error) {
      if (!(error instanceof NetworkError) && !(error instanceof RunStopped)) this.#parts.world.fail(error);
    }
  }

  #clock() {
    const { world } = this.#parts;
    return {
      now: () => world.now + this.skew,
      after: (milliseconds: number, act: () => void) => world.after(milliseconds, act, this),
    };
  }

  #startRun(): SyncRun {
    const { network, spoil } = this.#parts;
    const process = this.process!;
    const { account, database } = process;
    const api = new Api({ account, host: HOST, transport: network.transport(this) });
    const run: SyncRun = {
      database,
      userId: account.userId,
      clock: this.#clock(),
      reports: this.#reports(),
      isCurrent: () => this.process === process,
      api: {
        post: (path, question) => (this.#isKilled() ? new Promise(() => {}) : api.post(path, question)),
      },
    };
    return spoil(run, this);
  }

  /** The network may fail, the engine may not. */
  #reports(): SyncReports {
    const check = async (_run: SyncRun, ...failure: unknown[]) => {
      if (!failure.some((part) => part instanceof NetworkError)) this.#parts.world.fail(failure);
    };
    return { logSyncError: check, reportErrorToServer: check, reportMigrationErrorToServer: check };
  }

  /** Each question follows a commit: this is the moment at which a kill shows whether that was whole. */
  #isKilled(): boolean {
    const { chance, network } = this.#parts;
    if (!this.process) return true;
    if (network.isHealed || !chance.happens(KILL_PROBABILITY)) return false;
    this.restart();
    return true;
  }
}
