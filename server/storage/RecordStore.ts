// The accounts' records as the sync sends them: ids as lower-case hex, dates as ISO texts in UTC, links as ids.
import type { DatabaseSync, StatementSync } from 'node:sqlite';

export interface WireRecord {
  _id: string;
  [property: string]: unknown;
}

interface Row {
  json: string;
}

const parse = ({ json }: Row) => JSON.parse(json) as WireRecord;

export class RecordStore {
  readonly #get: StatementSync;
  readonly #list: StatementSync;
  readonly #put: StatementSync;
  readonly #removeAll: StatementSync;

  constructor(database: DatabaseSync) {
    this.#get = database.prepare('SELECT json FROM records WHERE model = ? AND id = ?');
    this.#list = database.prepare('SELECT json FROM records WHERE owner = ? AND model = ? ORDER BY id');
    this.#put = database.prepare(
      `INSERT INTO records (model, id, owner, json) VALUES (?, ?, ?, ?)
       ON CONFLICT DO UPDATE SET json = excluded.json WHERE owner = excluded.owner`,
    );
    this.#removeAll = database.prepare('DELETE FROM records WHERE owner = ?');
  }

  get(model: string, id: string): WireRecord | null {
    const row = this.#get.get(model, id) as Row | undefined;
    return row ? parse(row) : null;
  }

  list(owner: string, model: string): WireRecord[] {
    return (this.#list.all(owner, model) as unknown as Row[]).map(parse);
  }

  /** Replaces the whole record. False, and nothing written, when the id belongs to somebody else's. */
  put(owner: string, model: string, record: WireRecord): boolean {
    return this.#put.run(model, record._id, owner, JSON.stringify(record)).changes === 1;
  }

  removeAll(owner: string): void {
    this.#removeAll.run(owner);
  }
}
