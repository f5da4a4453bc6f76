// What every endpoint works with: the stores, and the clock and chance that the server was given.
import type { DatabaseSync } from 'node:sqlite';
import type { Log } from './log.ts';
import { RateLimiter } from './RateLimiter.ts';
import { openDatabase } from './storage/openDatabase.ts';
import { RecordStore } from './storage/RecordStore.ts';
import { TokenStore } from './storage/TokenStore.ts';
import { transaction } from './storage/transaction.ts';

export interface World {
  /** Epoch milliseconds. */
  clock: () => number;
  random: (bytes: number) => Uint8Array;
  log: Log;
}

const RANDOM_ID_BYTES = 8;

export class Backend {
  readonly database: DatabaseSync;
  readonly records: RecordStore;
  readonly tokens: TokenStore;
  readonly limiter = new RateLimiter();
  readonly world: World;

  constructor(dataFolder: string, world: World) {
    this.world = world;
    this.database = openDatabase(dataFolder);
    this.records = new RecordStore(this.database);
    this.tokens = new TokenStore(this.database, world.random);
  }

  transaction<T>(work: () => T): T {
    return transaction(this.database, work);
  }

  /** An object id: the seconds, then chance. */
  newId(): string {
    const seconds = Math.floor(this.world.clock() / 1000)
      .toString(16)
      .padStart(8, '0');
    return seconds + Buffer.from(this.world.random(RANDOM_ID_BYTES)).toString('hex');
  }
}
