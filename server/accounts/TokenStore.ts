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
  readonly #endSession: StatementSync;
  readonly #revokeAll: StatementSync;

  constructor(database: DatabaseSync, random: Random) {
    this.#random = random;
    this.#find = database.prepare('SELECT account, expiresAt, viewing FROM tokens WHERE digest = ?');
    this.#add = database.prepare(
      `INSERT INTO tokens (digest, account, expiresAt, viewing, session)
       VALUES (?1, ?2, ?3, ?4, coalesce((SELECT session FROM tokens WHERE digest = ?5), ?1))`,
    );
    this.#endSession = database.prepare(
      'DELETE FROM tokens WHERE session = (SELECT session FROM tokens WHERE digest = ?)',
    );
    this.#revokeAll = database.prepare('DELETE FROM tokens WHERE account = ?');
  }

  /** `renewed`: the token that the new one goes on for. It stays valid, lest the answer get lost. */
  issue(owner: TokenOwner, renewed?: string): string {
    const token = randomText(this.#random, TOKEN_BYTES);
    this.accept(token, owner, renewed);
    return token;
  }

  /** For a token that another server made. One that is known already throws. */
  accept(token: string, { account, expiresAt, viewing }: TokenOwner, renewed?: string): void {
    const before = renewed === undefined ? null : digest(renewed);
    this.#add.run(digest(token), account, expiresAt, Number(viewing), before);
  }

  /** Finds expired tokens too: they can still be exchanged for a new one. */
  find(token: string): TokenOwner | null {
    const row = this.#find.get(digest(token)) as
      | { account: string; expiresAt: number; viewing: number }
      | undefined;
    return row ? { ...row, viewing: row.viewing === 1 } : null;
  }

  /** With all tokens that were renewed on the way to this one: each could be renewed again. */
  endSession(token: string): void {
    this.#endSession.run(digest(token));
  }

  revokeAll(account: string): void {
    this.#revokeAll.run(account);
  }
}

/** A sign-in that the server has accepted, or the renewal of an earlier one's token. Earlier tokens stay valid: the app may keep the one that it has. */
export function startSession(
  backend: Backend,
  account: string,
  now: number,
  renewed?: string,
): { userId: string; token: string } {
  const token = backend.tokens.issue({ account, expiresAt: now + SESSION, viewing: false }, renewed);
  return { userId: account, token };
}
