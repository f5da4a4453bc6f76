// Every start of the server. After a backup was restored, devices know one that isn't here: what has come since the backup, only they
// still have.
import type { DatabaseSync } from 'node:sqlite';
import type { Random } from '../secrets.ts';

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

export class Starts {
  /** How devices name the present start: the first one of this database, this one, and the stamp at which it began. */
  readonly name: string;
  readonly #database: DatabaseSync;
  readonly #first: string;
  /** By list. Nobody has to prove a loss, so it concerns the sender's own lists only. */
  readonly #lossToldAt = new Map<string, number>();

  constructor(database: DatabaseSync, random: Random, lastStamp: number) {
    const id = Buffer.from(random(ID_BYTES)).toString('hex');
    database.prepare('INSERT INTO starts (id, stamp) VALUES (?, ?)').run(id, lastStamp);
    const first = database.prepare('SELECT id FROM starts ORDER BY number LIMIT 1').get() as { id: string };
    this.#database = database;
    this.#first = first.id;
    this.name = [first.id, id, lastStamp].join(' ');
  }

  /** `known` is null on a device that has never heard of a start, and missing in calls that don't mind. */
  newsFor(known: string | null | undefined): StartNews | null {
    if (known === undefined || known === this.name) return null;
    return { start: this.name, since: new Date(this.#endOfCommon(known)).toISOString() };
  }

  noteLoss(lists: readonly string[], now: number): void {
    for (const list of lists) if (!this.#lossToldAt.has(list)) this.#lossToldAt.set(list, now);
  }

  isMakersTurn(list: string, now: number): boolean {
    return now - (this.#lossToldAt.get(list) ?? -Infinity) < MAKERS_TIME;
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
