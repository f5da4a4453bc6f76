// Who has an account here, and what they sign in with. An account's id is the id of its `User` record.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import * as v from 'valibot';
import { Preference } from '#core/schema/Preference.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { sealWith } from '../secrets.ts';
import { newRecord, newStamps } from '../storage/newRecord.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import { FIRST_THEMES } from '../themes/themes.ts';

const identity = v.object({ kind: v.picklist(['phone', 'email', 'weChat', 'test']), value: v.string() });

/** Something that belongs to one person and has been checked. Test accounts sign in by their name. */
export type Identity = v.InferOutput<typeof identity>;

/** That an account has come to sign in with it. `shown`: how its `User` says so. */
export const binding = v.object({
  ...identity.entries,
  boundAt: v.number(),
  shown: v.record(v.string(), v.nullable(v.string())),
});

type Binding = v.InferOutput<typeof binding>;

/** The records that every account has. */
interface AccountIds {
  account: string;
  preference: string;
  userData: string;
}

interface Tools {
  database: DatabaseSync;
  records: RecordStore;
  newId: () => string;
  clock: () => number;
}

const VISITOR_NAME = '游客';

const SHOWN_AS: Record<Identity['kind'], readonly string[]> = {
  phone: ['phone'],
  email: ['email'],
  weChat: ['wxUnionId', 'wxOpenId'],
  test: ['email'],
};

/** Digits of an account's id. Those after them follow from these. */
const FREE_DIGITS = 16;

/** What they hold goes with the account. */
const TABLES_BY_ACCOUNT = [
  'identities',
  'devices',
  'networks',
  'crashEvents',
  'syncReports',
  'earlierReviews',
  'feedbackReplies',
  'deliveries',
];

export class Accounts {
  readonly #tools: Tools;
  readonly #sealWith: ReturnType<typeof sealWith>;
  readonly #find: StatementSync;
  readonly #list: StatementSync;
  readonly #lastBound: StatementSync;
  readonly #unbind: StatementSync;
  readonly #bind: StatementSync;

  constructor(tools: Tools) {
    const { database } = tools;
    this.#tools = tools;
    this.#sealWith = sealWith(database);
    this.#find = database.prepare('SELECT account FROM identities WHERE kind = ? AND value = ?');
    this.#list = database.prepare('SELECT kind, value, boundAt FROM identities WHERE account = ?');
    const inItsPlace = 'FROM identities WHERE kind = ?1 AND (value = ?2 OR account = ?3)';
    this.#lastBound = database.prepare(`SELECT max(boundAt) AS time ${inItsPlace}`);
    this.#unbind = database.prepare(`DELETE ${inItsPlace}`);
    this.#bind = database.prepare(
      'INSERT INTO identities (kind, value, account, boundAt) VALUES (?, ?, ?, ?)',
    );
  }

  /** A new account is a visitor's. */
  create(): string {
    const { newId, clock } = this.#tools;
    const account = this.#marked(newId());
    this.#add({ account, preference: newId(), userData: this.secretFor(account) }, clock());
    return account;
  }

  /** Whether it is the id of an account that was made here, be it one that a restored backup lacks. */
  isOwnId(id: string): boolean {
    return this.#marked(id) === id;
  }

  /** The id of a record that only the account's own devices get. */
  secretOf(account: string): string | null {
    return this.#tools.records.list(account, 'userData')[0]?._id ?? null;
  }

  /** What that id is, or was, in an account that was made here. */
  secretFor(account: string): string {
    return account.slice(0, 8) + this.#sealWith('userData', account).toString('hex', 0, 8);
  }

  /** A visitor whose device has these records already. Its versions are later than those made here, so they win. */
  takeIn(ids: AccountIds, name?: string): void {
    this.#add(ids, 0, name);
  }

  user(account: string): WireRecord | null {
    return this.#tools.records.get('User', account);
  }

  /** Deleted here: ids of accounts that never were are free. */
  isGone(account: string): boolean {
    return !this.user(account) && this.#tools.records.isInUse(account);
  }

  isVisitor(account: string): boolean {
    return this.user(account)?.isFormal === false;
  }

  find({ kind, value }: Identity): string | null {
    const row = this.#find.get(kind, value) as { account: string } | undefined;
    return row?.account ?? null;
  }

  /** Whether no other account signs in with it. */
  mayBind(account: string, identity: Identity): boolean {
    const owner = this.find(identity);
    return owner === null || owner === account;
  }

  /**
   * From now on, the identity signs in to this account, in place of an earlier one of its kind, and the account is no
   * visitor's any more. `shown` goes to its `User`. An identity of another account throws.
   */
  bind(account: string, { kind, value }: Identity, shown: Record<string, string>): void {
    const user = this.user(account);
    if (!user) throw new Error('There is no such account.');
    if (!this.mayBind(account, { kind, value })) throw new Error('The identity belongs to another account.');
    const { records, clock } = this.#tools;
    this.#unbind.run(kind, value, account);
    this.#bind.run(kind, value, account, clock());
    const changes = { ...shown, isFormal: true };
    // Until they choose a name, the members of a list must be told apart.
    if (user.name === VISITOR_NAME)
      records.change('User', user, { name: `用户${account.slice(-4)}`, ...changes });
    // No device writes these, so they need not beat a new name that is still on its way from one.
    else records.put('User', { ...user, ...changes });
  }

  bindingsOf(account: string): Binding[] {
    const user = this.user(account);
    return (this.#list.all(account) as unknown as Omit<Binding, 'shown'>[]).map((bound) => {
      const shown = SHOWN_AS[bound.kind].map((name) => [name, (user?.[name] ?? null) as string | null]);
      return { ...bound, shown: Object.fromEntries(shown) };
    });
  }

  /** What a restored backup lacks. As before, the later one of two bindings counts. */
  bindAgain(account: string, bindings: readonly Binding[]): void {
    for (const { kind, value, boundAt, shown } of bindings) {
      const last = this.#lastBound.get(kind, value, account) as { time: number | null };
      if (last.time !== null && last.time >= boundAt) continue;
      this.#unbind.run(kind, value, account);
      this.#bind.run(kind, value, account, boundAt);
      this.#tools.records.put('User', { ...this.user(account)!, ...shown, isFormal: true });
    }
  }

  #marked(id: string): string {
    const free = id.slice(0, FREE_DIGITS);
    return free + this.#sealWith('account', free).toString('hex', 0, 4);
  }

  #add({ account, preference, userData }: AccountIds, time: number, name = VISITOR_NAME): void {
    const { records } = this.#tools;
    const stamps = newStamps(time);
    records.put('User', newRecord(User, { _id: account, name, isFormal: false, ...stamps }));
    const settings = { _id: preference, createdBy: account, ...FIRST_THEMES, ...stamps };
    records.put('Preference', newRecord(Preference, settings));
    const lists = { _id: userData, qbid: account, ...stamps, createdAt: time };
    records.put('userData', newRecord(UserData, lists));
  }

  remove(account: string): void {
    this.#tools.records.forgetAccount(account);
    for (const table of TABLES_BY_ACCOUNT) {
      this.#tools.database.prepare(`DELETE FROM ${table} WHERE account = ?`).run(account);
    }
  }
}
