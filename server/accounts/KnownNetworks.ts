// From where each account is used. What strangers do elsewhere must not keep its owner from signing in there.
import type { DatabaseSync, StatementSync } from 'node:sqlite';

/** For each account. At home the address may change every day. */
const MOST_NETWORKS = 20;

export class KnownNetworks {
  readonly #note: StatementSync;
  readonly #forgetOldest: StatementSync;
  readonly #has: StatementSync;

  constructor(database: DatabaseSync) {
    this.#note = database.prepare(
      'INSERT OR REPLACE INTO networks (account, network, usedAt) VALUES (?, ?, ?)',
    );
    this.#forgetOldest = database.prepare(
      `DELETE FROM networks WHERE account = ?1 AND network NOT IN
         (SELECT network FROM networks WHERE account = ?1 ORDER BY usedAt DESC LIMIT ${MOST_NETWORKS})`,
    );
    this.#has = database.prepare('SELECT 1 FROM networks WHERE account = ? AND network = ?');
  }

  note(account: string, network: string, now: number): void {
    this.#note.run(account, network, now);
    this.#forgetOldest.run(account);
  }

  has(account: string, network: string): boolean {
    return this.#has.get(account, network) !== undefined;
  }
}
