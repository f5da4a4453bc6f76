// A phone with the real sync engine. It may change its account, lose the network, be killed, and have a wrong clock.
import { Api } from '#core/api/Api.ts';
import { REALM_SCHEMA_VERSION, schema } from '#core/schema/schema.ts';
import { Database } from '#platform/objectdb/Database.ts';
import { memoryStorage } from '#platform/objectdb/memoryStorage.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { AutoUploadManager } from '#sync/AutoUploadManager.ts';
import { NetworkError } from '#sync/NetworkError.ts';
import { OpenListCleanupManager } from '#sync/OpenListCleanupManager.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import type { SyncReports } from '#sync/SyncReports.ts';
import { RunStopped, type SyncRun } from '#sync/SyncRun.ts';
import type { Chance } from './Chance.ts';
import type { FaultyNetwork } from './FaultyNetwork.ts';
import type { VirtualWorld } from './VirtualWorld.ts';

export interface ModelAccount {
  userId: ObjectId;
  token: string;
}

export interface DeviceParts {
  world: VirtualWorld;
  chance: Chance;
  network: FaultyNetwork;
  /** Told of each database that the device opens. */
  onOpen: (database: Database, owner: ObjectId) => void;
  /** Puts a fault into a run; the healthy engine gets it back as it is. */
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

const fail = async (_run: SyncRun, ...failure: unknown[]) => {
  const error = failure.find((part) => part instanceof Error) ?? new Error(String(failure));
  if (!(error instanceof NetworkError)) throw error;
};
const reports: SyncReports = {
  logSyncError: fail,
  reportErrorToServer: async () => {},
  reportMigrationErrorToServer: fail,
};

export class ModelDevice {
  /** Milliseconds by which its clock is wrong. */
  skew = 0;
  isOffline = false;
  process: Process | null = null;
  readonly storages = new Map<ObjectId, ReturnType<typeof memoryStorage>>();
  readonly #parts: DeviceParts;

  constructor(parts: DeviceParts) {
    this.#parts = parts;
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
    const manager = new SyncManager({ startRun: () => this.#startRun(), postSyncSteps: () => [] });
    const watcher = new AutoUploadManager(manager, this.#clock());
    this.process = { account, database, manager, watcher };
    this.#parts.onOpen(database, userId);
    watcher.watch(database);
    new OpenListCleanupManager().reinitialize(database);
  }

  /** Nothing is closed or saved on the way. */
  kill(): void {
    this.process?.watcher.stop();
    this.process = null;
  }

  async sync(): Promise<void> {
    try {
      await this.process?.manager.syncAll();
    } catch (error) {
      if (!(error instanceof NetworkError) && !(error instanceof RunStopped)) throw error;
    }
  }

  #clock() {
    const { world } = this.#parts;
    return {
      now: () => world.now + this.skew,
      after: (milliseconds: number, act: () => void) => world.after(milliseconds, act, this.skew),
    };
  }

  #startRun(): SyncRun {
    const { network, spoil } = this.#parts;
    const process = this.process!;
    const { account, database } = process;
    const transport = network.transport(
      () => this.isOffline,
      () => this.skew,
    );
    const api = new Api({ account, host: HOST, transport });
    const run: SyncRun = {
      database,
      userId: account.userId,
      clock: this.#clock(),
      reports,
      isCurrent: () => this.process === process,
      api: { post: (path, question) => (this.#isKilled() ? new Promise(() => {}) : api.post(path, question)) },
    };
    return spoil(run, this);
  }

  /** Each question follows a commit: this is the moment at which a kill shows whether that was whole. */
  #isKilled(): boolean {
    const { chance, network, world } = this.#parts;
    if (network.isHealed || !chance.happens(KILL_PROBABILITY)) return false;
    const { account } = this.process!;
    this.kill();
    world.after(1, () => this.signIn(account), this.skew);
    return true;
  }
}
