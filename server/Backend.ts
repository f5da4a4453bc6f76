// What every endpoint works with: the stores, and the world that the server was given.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { Accounts } from './accounts/Accounts.ts';
import { CodeBook } from './accounts/CodeBook.ts';
import { KnownNetworks } from './accounts/KnownNetworks.ts';
import { TokenStore } from './accounts/TokenStore.ts';
import { ViewCodes } from './accounts/ViewCodes.ts';
import { WebSignIns } from './accounts/WebSignIns.ts';
import { Faults } from './Faults.ts';
import { FeedbackReplies } from './feedback/FeedbackReplies.ts';
import { BodyReader } from './limits/BodyReader.ts';
import { RateLimiter } from './limits/RateLimiter.ts';
import { Turns } from './limits/Turns.ts';
import { Invites } from './lists/Invites.ts';
import { SharedLists } from './lists/SharedLists.ts';
import { ObjectStore } from './objects/ObjectStore.ts';
import { SmallerCopies } from './objects/SmallerCopies.ts';
import { StorageKeys } from './objects/StorageKeys.ts';
import { Reviews } from './review/Reviews.ts';
import { Deliveries } from './storage/Deliveries.ts';
import { type OpenDatabase, transaction } from './storage/openDatabase.ts';
import { RecordStore } from './storage/RecordStore.ts';
import { Starts } from './storage/Starts.ts';
import type { World } from './World.ts';

const RANDOM_ID_BYTES = 8;

/**
 * Makes the stores once and holds them for the endpoints. Those that keep data in the database get
 * the same connection, so one transaction can span several of them. Clock and chance come from
 * `world`, which lets a test decide both.
 */
export class Backend {
  readonly world: World;
  readonly database: DatabaseSync;
  /** Its database was made at this start. */
  readonly isNew: boolean;
  readonly records: RecordStore;
  readonly starts: Starts;
  readonly tokens: TokenStore;
  readonly accounts: Accounts;
  readonly lists: SharedLists;
  readonly invites: Invites;
  readonly objects: ObjectStore;
  readonly smallerCopies = new SmallerCopies();
  readonly storageKeys: StorageKeys;
  readonly codes: CodeBook;
  readonly networks: KnownNetworks;
  readonly viewCodes: ViewCodes;
  readonly webSignIns: WebSignIns;
  readonly reviews: Reviews;
  readonly feedbackReplies: FeedbackReplies;
  readonly deliveries: Deliveries;
  readonly faults: Faults;
  readonly limiter: RateLimiter;
  readonly bodies = new BodyReader();
  /** For all that keeps the server from answering anybody else meanwhile. */
  readonly turns = new Turns();
  /**
   * Prepared once, and run again at each reading of `size` or `freeSpace`, so neither goes stale.
   */
  readonly #pages: StatementSync;

  constructor({ database, isNew, isJoined }: OpenDatabase, world: World) {
    const { clock, random } = world;
    const records = new RecordStore(database, clock);
    // An arrow function, because the stores call it without this object. It needs `this.world`,
    // which is set in the next line, before any store is made.
    const newId = () => this.newId();
    this.world = world;
    this.database = database;
    this.isNew = isNew;
    this.records = records;
    // Needs `records` to be there already: the last stamp is read from it right here, not later.
    this.starts = new Starts(database, random, records.changes.lastStamp, clock(), isJoined);
    this.tokens = new TokenStore(database, random);
    this.accounts = new Accounts({ database, records, newId, clock });
    this.lists = new SharedLists({ database, records, newId, clock });
    this.invites = new Invites(database, random);
    this.objects = new ObjectStore(database);
    this.storageKeys = new StorageKeys(random);
    this.codes = new CodeBook(random);
    this.networks = new KnownNetworks(database);
    this.viewCodes = new ViewCodes(database, random);
    this.webSignIns = new WebSignIns(random);
    this.reviews = new Reviews({ database, records, world });
    this.feedbackReplies = new FeedbackReplies(database);
    this.deliveries = new Deliveries({ database, records, newId, clock });
    this.faults = new Faults(world);
    this.limiter = new RateLimiter(world.hasRateLimits);
    // `page_count` includes the pages on the free list, so these are taken off for `used`. With
    // 100 pages of 4096 bytes, 10 of them free, `used` is 368640 and `unused` 40960.
    this.#pages = database.prepare(
      `SELECT (page_count - freelist_count) * page_size AS used, freelist_count * page_size AS unused
       FROM pragma_page_count, pragma_freelist_count, pragma_page_size`,
    );
  }

  /** Bytes that the database has in use. */
  get size(): number {
    return (this.#pages.get() as { used: number }).used;
  }

  /** Bytes that can still be written. The database's file never shrinks: what was deleted leaves its room to what comes next. */
  get freeSpace(): number {
    // Free pages count as room because SQLite fills them before the file grows. Where the world
    // reports Infinity, the sum stays Infinity.
    return this.world.freeSpace() + (this.#pages.get() as { unused: number }).unused;
  }

  transaction<T>(work: () => T): T {
    // Takes in whatever `work` writes through this connection, by whichever store.
    return transaction(this.database, work);
  }

  /** An object id: the seconds, then chance. */
  newId(): string {
    // Whole seconds as 8 hex digits: 1700000000000 ms become 6553f100. The padding keeps every id
    // at 24 characters even with a small clock, as 1000 ms give 00000001. So ids sort by the
    // second they were made in; within one second their order is chance.
    const seconds = Math.floor(this.world.clock() / 1000);
    // 8 bytes make 16 hex digits. The Buffer is needed for 'hex', which the `toString` of a plain
    // Uint8Array ignores.
    const chance = Buffer.from(this.world.random(RANDOM_ID_BYTES)).toString('hex');
    return seconds.toString(16).padStart(8, '0') + chance;
  }
}
