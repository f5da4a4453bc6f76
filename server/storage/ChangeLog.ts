// What changed for whom, in order. Each scope, an account or a list, has a log of its own: whoever joins a list late reads
// that list's log from its start.
import type { DatabaseSync, StatementSync } from 'node:sqlite';

/** A place in the order of changes. Changes of one step share their stamp, and the id decides. */
export interface Position {
  stamp: number;
  id: string;
}

export const START: Position = { stamp: 0, id: '' };

interface Change extends Position {
  json: Uint8Array;
}

/** What to read: a class within one or two scopes. */
export interface Stretch {
  scopes: readonly [string, string?];
  model: string;
  after: Position;
}

const AFTER = 'model = ?3 AND (stamp, id) > (?4, ?5)';

/** In the order of the index, so that SQLite finds each change when it is asked for, however many follow. */
const changesWithin = (scope: string) => `
  SELECT stamp, id, CAST(coalesce(farewell, json) AS BLOB) AS json FROM changes LEFT JOIN records USING (model, id)
  WHERE scope = ${scope} AND ${AFTER}`;

const toParameters = ({ scopes: [first, second], model, after }: Stretch) =>
  [first, second ?? null, model, after.stamp, after.id] as const;

export class ChangeLog {
  readonly #clock: () => number;
  readonly #note: StatementSync;
  readonly #renew: StatementSync;
  readonly #has: StatementSync;
  readonly #read: StatementSync;
  readonly #count: StatementSync;
  readonly #newest: StatementSync;
  readonly #forget: StatementSync;
  #lastStamp: number;

  constructor(database: DatabaseSync, clock: () => number) {
    this.#clock = clock;
    this.#note = database.prepare(
      'INSERT OR REPLACE INTO changes (model, id, scope, stamp, farewell) VALUES (?, ?, ?, ?, ?)',
    );
    this.#renew = database.prepare(
      'UPDATE changes SET stamp = ? WHERE model = ? AND id = ? AND farewell IS NULL',
    );
    this.#has = database.prepare('SELECT 1 FROM changes WHERE model = ? AND id = ? AND scope = ?');
    this.#read = database.prepare(
      `${changesWithin('?1')} UNION ALL ${changesWithin('?2')} ORDER BY stamp, id`,
    );
    this.#count = database.prepare(
      `SELECT count(*) AS count FROM changes WHERE scope IN (?1, ?2) AND ${AFTER}`,
    );
    this.#newest = database.prepare(
      `SELECT max(newest) AS stamp FROM (
         SELECT (SELECT max(stamp) FROM changes WHERE scope = ? AND model = value) AS newest FROM json_each(?))`,
    );
    this.#forget = database.prepare('DELETE FROM changes WHERE scope = ?');
    const { stamp } = database.prepare('SELECT max(stamp) AS stamp FROM changes').get() as {
      stamp: number | null;
    };
    this.#lastStamp = stamp ?? 0;
  }

  get lastStamp(): number {
    return this.#lastStamp;
  }

  /** Epoch milliseconds, but always later than the last one, whatever the clock says. */
  nextStamp(): number {
    this.#lastStamp = Math.max(this.#clock(), this.#lastStamp + 1);
    return this.#lastStamp;
  }

  /** `farewell` is what the scope gets instead of the record once that is out of its sight. */
  note(scope: string, model: string, id: string, farewell: object | null = null): void {
    this.#note.run(model, id, scope, this.nextStamp(), farewell && JSON.stringify(farewell));
  }

  /** Everybody who sees the record gets it again. */
  renew(model: string, id: string): void {
    this.#renew.run(this.nextStamp(), model, id);
  }

  has(scope: string, model: string, id: string): boolean {
    return this.#has.get(model, id, scope) !== undefined;
  }

  /** To the end of the log: the reader stops when it has enough. */
  read(stretch: Stretch): Iterable<Change> {
    return this.#read.iterate(...toParameters(stretch)) as Iterable<unknown> as Iterable<Change>;
  }

  count(stretch: Stretch): number {
    return (this.#count.get(...toParameters(stretch)) as { count: number }).count;
  }

  /** The stamp of the last change within the scope, 0 when there was none. */
  newest(scope: string, models: readonly string[]): number {
    const { stamp } = this.#newest.get(scope, JSON.stringify(models)) as { stamp: number | null };
    return stamp ?? 0;
  }

  forget(scope: string): void {
    this.#forget.run(scope);
  }
}
