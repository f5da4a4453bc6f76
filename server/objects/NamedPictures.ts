// Which uploaded pictures somebody's records name. A picture's own name doesn't tell who has it by now, so everybody's are looked through.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { BUCKET } from '#core/settings.ts';
import type { RecordStore } from '../storage/RecordStore.ts';
import { readText } from '../storage/readText.ts';

interface Tools {
  database: DatabaseSync;
  records: RecordStore;
}

interface Row {
  row: number;
  /** null: it names no picture. */
  json: Uint8Array | null;
}

/** Records that are looked through at a time. Some have megabytes. */
const STRETCH = 20;

/** Of pictures in the object storage: a folder, the account and the rest, behind the name of any server. */
const KEYS = /(?<=\/)[a-zA-Z]+\/[0-9a-f]{24}[\w./-]+/g;

/** Every address names the bucket. */
const naming = (json: string, condition = 'true') =>
  `iif(${condition} AND instr(${json}, '${BUCKET}'), CAST(${json} AS BLOB), NULL) AS json`;

export class NamedPictures {
  readonly #changes: RecordStore['changes'];
  readonly #records: StatementSync;
  readonly #farewells: StatementSync;
  readonly #changed: StatementSync;
  readonly #goingAccount: string | null;
  /** By records that are there. */
  readonly #named = new Set<string>();
  readonly #namedByDeleted = new Set<string>();
  /** Of the last change that is known. */
  #stamp: number;

  /** `goingAccount` is about to be deleted: what goes with it doesn't count. */
  constructor({ database, records: { changes } }: Tools, goingAccount: string | null = null) {
    const stays = '(owner IS NOT ?2 OR list IS NOT NULL)';
    this.#records = database.prepare(
      `SELECT rowid AS row, ${naming('json', stays)} FROM records WHERE rowid > ?1 ORDER BY rowid LIMIT ${STRETCH}`,
    );
    // Who has left a list is still shown there as they were.
    this.#farewells = database.prepare(
      `SELECT ${naming('farewell')} FROM changes WHERE model = 'User' AND farewell IS NOT NULL`,
    );
    // The inner query needs nothing but an index. The outer one would read all changes, with their texts.
    this.#changed = database.prepare(
      `SELECT ${naming('coalesce(farewell, json)', `(farewell IS NOT NULL OR ${stays})`)}
       FROM changes LEFT JOIN records USING (model, id)
       WHERE (model, id, scope) IN (SELECT model, id, scope FROM changes WHERE stamp > ?1)`,
    );
    this.#changes = changes;
    this.#goingAccount = goingAccount;
    this.#stamp = changes.lastStamp;
  }

  /** First of all. */
  *read(): Generator<void> {
    this.#take(this.#farewells.all() as unknown as Row[]);
    let rows: Row[];
    let last = 0;
    do {
      rows = this.#records.all(last, this.#goingAccount) as unknown as Row[];
      last = rows.at(-1)?.row ?? last;
      this.#take(rows);
      yield;
    } while (rows.length === STRETCH);
  }

  /** True also for what was named until a moment ago. */
  has(key: string): boolean {
    this.#catchUp();
    return this.#named.has(key);
  }

  /** Whether a record that has been deleted since named it. */
  hadOnce(key: string): boolean {
    return this.#namedByDeleted.has(key);
  }

  list(): string[] {
    this.#catchUp();
    return [...this.#named];
  }

  /** Others may have written while this was read. */
  #catchUp(): void {
    const { lastStamp } = this.#changes;
    if (this.#stamp === lastStamp) return;
    this.#take(this.#changed.all(this.#stamp, this.#goingAccount) as unknown as Row[]);
    this.#stamp = lastStamp;
  }

  #take(rows: readonly Row[]): void {
    for (const { json } of rows) {
      if (!json) continue;
      const text = readText(json);
      const { docStatus } = JSON.parse(text) as { docStatus?: number | null };
      const names = isDeleted(docStatus) ? this.#namedByDeleted : this.#named;
      for (const [key] of text.matchAll(KEYS)) names.add(key);
    }
  }
}
