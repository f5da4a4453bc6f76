// Access tokens. Whoever reads the data folder finds only digests, which open nothing.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import type { Backend } from '../Backend.ts';
import { digest, type Random, randomText } from '../secrets.ts';

interface TokenOwner {
  account: string;
  expiresAt: number;
  /** Made for looking at somebody's account for a while: never renewed, and no key to its sign-in data. */
  viewing: boolean;
}

/** Milliseconds that a token is good for. */
export const SESSION = 30 * 24 * 60 * 60_000;

const TOKEN_BYTES = 32;

export class TokenStore {
  readonly #random: Random;
  readonly #find: StatementSync;
  readonly #add: StatementSync;
  readonly #revokeAll: StatementSync;

  constructor(database: DatabaseSync, random: Random) {
    this.#random = random;
    this.#find = database.prepare('SELECT account, expiresAt, viewing FROM tokens WHERE digest = ?');
    this.#add = database.prepare(
      'INSERT INTO tokens (digest, account, expiresAt, viewing) VALUES (?, ?, ?, ?)',
    );
    this.#revokeAll = database.prepare('DELETE FROM tokens WHERE account = ?');
  }

  issue(owner: TokenOwner): string {
    const token = randomText(this.#random, TOKEN_BYTES);
    this.accept(token, owner);
    return token;
  }

  /** For a token that another server made. One that is known already throws. */
  accept(token: string, { account, expiresAt, viewing }: TokenOwner): void {
    this.#add.run(digest(token), account, expiresAt, Number(viewing));
  }

  /** Finds expired tokens too: they can still be exchanged for a new one. */
  find(token: string): TokenOwner | null {
    const row = this.#find.get(digest(token)) as
      | { account: string; expiresAt: number; viewing: number }
      | undefined;
    return row ? { ...row, viewing: row.viewing === 1 } : null;
  }

  revokeAll(account: string): void {
    this.#revokeAll.run(account);
  }
}

/** A sign-in that the server has accepted. Earlier tokens stay valid: the app may keep the one that it has. */
export function startSession(
  backend: Backend,
  account: string,
  now: number,
): { userId: string; token: string } {
  const token = backend.tokens.issue({ account, expiresAt: now + SESSION, viewing: false });
  return { userId: account, token };
}
