// Every start of the server. After a backup was restored, devices know one that isn't here: what has come since the backup, only they
// still have.
import { rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import type { Random } from '../secrets.ts';
import { IN_MEMORY } from './dataFolder.ts';

/** What a device hears before anything else when it doesn't know the present start. */
interface StartNews {
  start: string;
  /** The device and this server have everything up to here in common. An ISO text, as `serverUpdatedAt` and the positions. */
  since: string;
}

const ID_BYTES = 8;

/**
 * Milliseconds after a member of a list has told of a loss. A new record belongs to whoever sends it, so what others have made there is
 * taken from its makers' devices first.
 */
const MAKERS_TIME = 5 * 60_000;

/** Milliseconds. While much is written, the stamps of changes run ahead of the clock. */
const MOST_AHEAD = 60_000;

/**
 * Milliseconds after a start. A machine whose clock has no battery goes on with the time at which it was switched off, until the network
 * tells it the right one.
 */
const TIME_TO_LEARN = 5 * 60_000;

/** False for a time ahead: the clock was set back since. */
const isWithin = (length: number, since: number, now: number): boolean =>
  now >= since && now - since < length;

/** A file beside the database, made anew at each start: copying a backup into the folder leaves another one there, whatever way is taken. */
const MARK = 'last-start';

/** Tells the file from all copies of it; null when there is none. */
function identityOf(path: string): string | null {
  const stats = statSync(path, { bigint: true, throwIfNoEntry: false });
  return stats ? `${stats.ino} ${stats.ctimeNs}` : null;
}

interface Start {
  /** null: of an earlier version, which made none. */
  mark: string | null;
}

/** Gives what marks the folder from now on, and whether another one had taken its place. */
function markFolder(
  database: DatabaseSync,
  last: Start | undefined,
  lastStamp: number,
): { mark: string; isReplaced: boolean } {
  const file = database.location();
  if (file === null) return { mark: IN_MEMORY, isReplaced: false };
  const path = join(dirname(file), MARK);
  // Where none was made, the file of a copy is still younger than all that is in it.
  const isCopy = (mark: string | null) => mark === null && statSync(file).birthtimeMs > lastStamp;
  const isReplaced = last !== undefined && (last.mark !== identityOf(path) || isCopy(last.mark));
  rmSync(path, { force: true });
  writeFileSync(path, '');
  return { mark: identityOf(path)!, isReplaced };
}

function noteStart(database: DatabaseSync, random: Random, lastStamp: number, now: number): void {
  const id = Buffer.from(random(ID_BYTES)).toString('hex');
  const last = database.prepare('SELECT mark FROM starts ORDER BY number DESC LIMIT 1').get();
  const { mark, isReplaced } = markFolder(database, last as Start | undefined, lastStamp);
  database
    .prepare('INSERT INTO starts (id, stamp, mark, restoredAt) VALUES (?, ?, ?, ?)')
    .run(id, lastStamp, mark, isReplaced ? now : null);
}

export class Starts {
  /** How devices name the present start: the first one of this database, this one, and the stamp at which it began. */
  readonly name: string;
  readonly #database: DatabaseSync;
  readonly #first: string;
  readonly #startedAt: number;
  /** By list. Nobody has to prove a loss, so it concerns the sender's own lists only. */
  readonly #lossToldAt = new Map<string, number>();

  /** `isJoined`: by a program beside the server, which is no start of it. */
  constructor(
    database: DatabaseSync,
    random: Random,
    lastStamp: number,
    now: number,
    isJoined: boolean = false,
  ) {
    if (!isJoined) noteStart(database, random, lastStamp, now);
    const read = (order: 'ASC' | 'DESC') =>
      database.prepare(`SELECT id, stamp FROM starts ORDER BY number ${order} LIMIT 1`).get();
    const [first, present] = [read('ASC'), read('DESC')] as { id: string; stamp: number }[];
    this.#database = database;
    // At first there is nothing yet that could be in conflict.
    this.#startedAt = present!.id === first!.id ? -Infinity : now;
    this.#first = first!.id;
    this.name = [first!.id, present!.id, present!.stamp].join(' ');
  }

  /** `known` is null on a device that has never heard of a start, and missing in calls that don't mind. */
  newsFor(known: string | null | undefined): StartNews | null {
    if (known === undefined || known === this.name) return null;
    return { start: this.name, since: new Date(this.#endOfCommon(known)).toISOString() };
  }

  /**
   * Whether this database may lack what the server did then, since a backup has taken its place. Whoever has stolen a copy can't make
   * the server believe so.
   */
  mayHaveLost(time: number): boolean {
    const query = 'SELECT 1 FROM starts WHERE stamp <= ? AND restoredAt >= ?';
    return this.#database.prepare(query).get(time + MOST_AHEAD, time) !== undefined;
  }

  /** Whether this machine's clock may still be late. */
  mayBeLate(now: number): boolean {
    return isWithin(TIME_TO_LEARN, this.#startedAt, now);
  }

  noteLoss(lists: readonly string[], now: number): void {
    for (const list of lists) if (!this.#lossToldAt.has(list)) this.#lossToldAt.set(list, now);
  }

  isMakersTurn(list: string, now: number): boolean {
    return isWithin(MAKERS_TIME, this.#lossToldAt.get(list) ?? -Infinity, now);
  }

  #endOfCommon(known: string | null): number {
    const [first = '', id = '', stamp = ''] = known?.split(' ') ?? [];
    const next = this.#read(
      'SELECT stamp FROM starts WHERE number > (SELECT number FROM starts WHERE id = ?)',
      id,
    );
    if (next !== null) return next;
    // The device is older than these notes.
    if (known === null) return this.#read('SELECT stamp FROM starts WHERE id = ?', this.#first)!;
    if (first !== this.#first) return 0;
    // It saw a start after the backup was made. The one that followed the backup itself began before that.
    return this.#read('SELECT max(stamp) AS stamp FROM starts WHERE stamp <= ?', Number(stamp) || 0) ?? 0;
  }

  #read(query: string, value: string | number): number | null {
    const row = this.#database.prepare(`${query} ORDER BY number LIMIT 1`).get(value);
    return (row as { stamp: number | null } | undefined)?.stamp ?? null;
  }
}
