// Access tokens. Of those in use, whoever reads the data folder finds only digests, which open nothing. A token also says itself whose it
// is, under the server's seal: that is all that is left of a session which began after the backup that the server goes on with.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import * as v from 'valibot';
import type { Backend } from '../Backend.ts';
import { digest, isSameSecret, type Random, randomText, sealWith } from '../secrets.ts';
import { binding } from './Accounts.ts';

export interface TokenOwner {
  account: string;
  expiresAt: number;
  /** Made for looking at somebody's account for a while: never renewed, and no key to its sign-in data. */
  viewing: boolean;
}

const pass = v.object({
  account: v.string(),
  /** Goes by the digest of its first token, which therefore leaves it out. */
  session: v.optional(v.string()),
  issuedAt: v.number(),
  /** What the account signs in with. */
  bindings: v.array(binding),
});

/** What a token says of itself. */
type Pass = v.InferOutput<typeof pass>;

/** Milliseconds that a token is good for. */
export const SESSION = 30 * 24 * 60 * 60_000;

const TOKEN_BYTES = 32;
/** Letters at the end of a token. */
const SEAL_LENGTH = 43;

const nameOf = (session: Uint8Array) => Buffer.from(session).toString('base64url');

function readPass(text: string): Pass | null {
  try {
    return v.parse(pass, JSON.parse(Buffer.from(text, 'base64url').toString()));
  } catch {
    return null;
  }
}

export class TokenStore {
  readonly #random: Random;
  readonly #sealWith: ReturnType<typeof sealWith>;
  readonly #find: StatementSync;
  readonly #add: StatementSync;
  readonly #hasEnded: StatementSync;
  readonly #noteEnd: StatementSync;
  readonly #remove: StatementSync;
  readonly #noteEndsOf: StatementSync;
  readonly #removeOf: StatementSync;

  constructor(database: DatabaseSync, random: Random) {
    this.#random = random;
    this.#sealWith = sealWith(database);
    this.#find = database.prepare('SELECT account, expiresAt, viewing, session FROM tokens WHERE digest = ?');
    this.#add = database.prepare(
      `INSERT INTO tokens (digest, account, expiresAt, viewing, session)
       VALUES (?1, ?2, ?3, ?4, coalesce(?5, ?1))`,
    );
    this.#hasEnded = database.prepare('SELECT 1 FROM endedSessions WHERE session = ?');
    this.#noteEnd = database.prepare('INSERT OR IGNORE INTO endedSessions (session) VALUES (?)');
    this.#remove = database.prepare('DELETE FROM tokens WHERE session = ?');
    this.#noteEndsOf = database.prepare(
      'INSERT OR IGNORE INTO endedSessions (session) SELECT session FROM tokens WHERE account = ?',
    );
    this.#removeOf = database.prepare('DELETE FROM tokens WHERE account = ?');
  }

  /** One that is forgotten with whatever a restored backup lacks. */
  issue(owner: TokenOwner): string {
    const token = randomText(this.#random, TOKEN_BYTES);
    this.accept(token, owner);
    return token;
  }

  /** `secret`: what nobody but the account and this server knows. Whoever takes its lost id has another one. */
  issueSealed(
    owner: TokenOwner,
    { session, issuedAt, bindings }: Omit<Pass, 'account'>,
    secret: string,
  ): string {
    // Without chance in it, whoever reads the data folder could write it out.
    const chance = randomText(this.#random, TOKEN_BYTES);
    const statement = JSON.stringify({ account: owner.account, session, issuedAt, bindings, chance });
    const text = Buffer.from(statement).toString('base64url');
    const token = text + this.#seal(text, secret);
    this.accept(token, owner, session);
    return token;
  }

  /** One that is known already throws. Without a session, it begins one. */
  accept(token: string, { account, expiresAt, viewing }: TokenOwner, session?: string): void {
    const name = session === undefined ? null : Buffer.from(session, 'base64url');
    this.#add.run(digest(token), account, expiresAt, Number(viewing), name);
  }

  /** Finds expired tokens too: they can still be exchanged for a new one. */
  find(token: string): (TokenOwner & { session: string }) | null {
    const row = this.#find.get(digest(token)) as
      | { account: string; expiresAt: number; viewing: number; session: Uint8Array }
      | undefined;
    return row ? { ...row, viewing: row.viewing === 1, session: nameOf(row.session) } : null;
  }

  /** What an unknown token says, if it is this server's own word and its session hasn't ended. */
  recall(token: string, secretOf: (account: string) => string | null): Required<Pass> | null {
    const text = token.slice(0, -SEAL_LENGTH);
    const said = readPass(text);
    const secret = said && secretOf(said.account);
    if (!secret || !isSameSecret(token.slice(-SEAL_LENGTH), this.#seal(text, secret))) return null;
    const session = said.session ?? nameOf(digest(token));
    return this.#hasEnded.get(Buffer.from(session, 'base64url')) ? null : { ...said, session };
  }

  /** With all tokens that it ever had: each could be renewed again. */
  endSession(name: string): void {
    const session = Buffer.from(name, 'base64url');
    this.#noteEnd.run(session);
    this.#remove.run(session);
  }

  /** Nobody else's: a visitor who was about to sign in to the account, and then stayed one, has a session in common with it. */
  revokeAll(account: string): void {
    this.#noteEndsOf.run(account);
    this.#removeOf.run(account);
  }

  #seal(text: string, secret: string): string {
    return this.#sealWith('token', secret, text).toString('base64url');
  }
}

/**
 * A sign-in that the server has accepted, or the renewal of an earlier one's token. `before`: the token that the device has until then. It
 * stays valid, lest the answer get lost, and ends with the session.
 */
export function startSession(
  { accounts, tokens }: Backend,
  account: string,
  now: number,
  before?: string | null,
): { userId: string; token: string } {
  const owner = { account, expiresAt: now + SESSION, viewing: false };
  const known = before ? tokens.find(before) : null;
  const session = known?.viewing ? undefined : known?.session;
  const bindings = accounts.bindingsOf(account);
  return {
    userId: account,
    token: tokens.issueSealed(owner, { session, issuedAt: now, bindings }, accounts.secretOf(account)!),
  };
}
