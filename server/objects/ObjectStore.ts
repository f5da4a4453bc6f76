// The uploaded files.
import { createHash } from 'node:crypto';
import type { DatabaseSync, StatementSync } from 'node:sqlite';

export interface StoredObject {
  type: string;
  /** MD5 in base64, as "Content-MD5" names it. */
  digest: string;
  content: Uint8Array<ArrayBuffer>;
}

export const digestOf = (content: Uint8Array): string => createHash('md5').update(content).digest('base64');

export class ObjectStore {
  readonly #get: StatementSync;
  readonly #put: StatementSync;
  readonly #removeAll: StatementSync;

  constructor(database: DatabaseSync) {
    this.#get = database.prepare('SELECT type, digest, content FROM objects WHERE key = ?');
    this.#put = database.prepare(
      'INSERT OR REPLACE INTO objects (key, account, type, digest, content) VALUES (?, ?, ?, ?, ?)',
    );
    this.#removeAll = database.prepare('DELETE FROM objects WHERE account = ?');
  }

  get(key: string): StoredObject | null {
    return (this.#get.get(key) as unknown as StoredObject | undefined) ?? null;
  }

  put(key: string, account: string, { type, digest, content }: StoredObject): void {
    this.#put.run(key, account, type, digest, content);
  }

  removeAll(account: string): void {
    this.#removeAll.run(account);
  }
}
