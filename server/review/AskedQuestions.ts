// Counts what the AI service is asked, whose answers may cost money. In the database, so that no restart forgets it, and no account
// that is deleted takes it along.
import type { DatabaseSync, StatementSync } from 'node:sqlite';

const DAY = 24 * 60 * 60_000;

/** A time ahead is from before the clock was set back. */
const WITHIN_A_DAY = 'askedAt BETWEEN ?1 - ?2 AND ?1';

export class AskedQuestions {
  readonly #forget: StatementSync;
  readonly #add: StatementSync;
  readonly #remove: StatementSync;
  readonly #count: StatementSync;

  constructor(database: DatabaseSync) {
    this.#forget = database.prepare(`DELETE FROM aiQuestions WHERE NOT (${WITHIN_A_DAY})`);
    this.#add = database.prepare('INSERT INTO aiQuestions (account, askedAt) VALUES (?, ?)');
    this.#remove = database.prepare('DELETE FROM aiQuestions WHERE number = ?');
    this.#count = database.prepare(
      `SELECT count(*) AS "all", count(*) FILTER (WHERE account = ?3) AS own FROM aiQuestions WHERE ${WITHIN_A_DAY}`,
    );
  }

  /** Gives its number. */
  add(account: string, now: number): number {
    this.#forget.run(now, DAY);
    return Number(this.#add.run(account, now).lastInsertRowid);
  }

  remove(number: number): void {
    this.#remove.run(number);
  }

  /** Within the last day. */
  count(account: string, now: number): { own: number; all: number } {
    return this.#count.get(now, DAY, account) as { own: number; all: number };
  }
}
