// Who has an account here, and what they sign in with. An account's id is the id of its `User` record.
import type { DatabaseSync, StatementSync } from 'node:sqlite';
import { Preference } from '#core/schema/Preference.ts';
import { User } from '#core/schema/User.ts';
import { UserData } from '#core/schema/UserData.ts';
import { newRecord, newStamps } from '../storage/newRecord.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';
import { FIRST_THEMES } from '../themes/themes.ts';

/** Something that belongs to one person and has been checked. Test accounts sign in by their name. */
export interface Identity {
  kind: 'phone' | 'email' | 'weChat' | 'test';
  value: string;
}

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

/** What they hold goes with the account. */
const TABLES_BY_ACCOUNT = [
  'identities',
  'devices',
  'crashEvents',
  'syncReports',
  'earlierReviews',
  'feedbackReplies',
  'deliveries',
];

export class Accounts {
  readonly #tools: Tools;
  readonly #find: StatementSync;
  readonly #unbind: StatementSync;
  readonly #bind: StatementSync;

  constructor(tools: Tools) {
    this.#tools = tools;
    this.#find = tools.database.prepare('SELECT account FROM identities WHERE kind = ? AND value = ?');
    this.#unbind = tools.database.prepare('DELETE FROM identities WHERE account = ? AND kind = ?');
    this.#bind = tools.database.prepare('INSERT INTO identities (kind, value, account) VALUES (?, ?, ?)');
  }

  /** A new account is a visitor's. */
  create(): string {
    const { newId, clock } = this.#tools;
    const account = newId();
    this.#add({ account, preference: newId(), userData: newId() }, clock());
    return account;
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
    this.#unbind.run(account, kind);
    this.#bind.run(kind, value, account);
    const { records } = this.#tools;
    const changes = { ...shown, isFormal: true };
    // Until they choose a name, the members of a list must be told apart.
    if (user.name === VISITOR_NAME)
      records.change('User', user, { name: `用户${account.slice(-4)}`, ...changes });
    // No device writes these, so they need not beat a new name that is still on its way from one.
    else records.put('User', { ...user, ...changes });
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
