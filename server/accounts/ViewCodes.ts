// One-time codes that let a developer look at an account. The person who runs the server hands them out.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { digest, type Random, randomText } from '../secrets.ts';

const VALID = 10 * 60_000;
const CODE_BYTES = 24;

export class ViewCodes {
  readonly #random: Random;
  readonly #add: StatementSync;
  readonly #take: StatementSync;

  constructor(database: DatabaseSync, random: Random) {
    this.#random = random;
    this.#add = database.prepare('INSERT INTO viewCodes (digest, account, expiresAt) VALUES (?, ?, ?)');
    this.#take = database.prepare('DELETE FROM viewCodes WHERE digest = ? RETURNING account, expiresAt');
  }

  issue(account: string, now: number): string {
    const code = randomText(this.#random, CODE_BYTES);
    this.#add.run(digest(code), account, now + VALID);
    return code;
  }

  /** The account to look at. The code is spent, whether it was still valid or not. */
  redeem(code: string, now: number): string | null {
    const row = this.#take.get(digest(code)) as { account: string; expiresAt: number } | undefined;
    return row && row.expiresAt > now ? row.account : null;
  }
}
