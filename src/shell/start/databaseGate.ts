// The open database of the signed-in account. While there is none, it says why.
import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { openRealm } from '#core/database/openRealm.ts';
import { Shared } from '#core/Shared.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { DatabaseInUseError } from '#platform/objectdb/storage/windowLock.ts';

/** One stay of an account: late news of an earlier one must not count. */
interface Stay {
  readonly userId: string;
}

export class DatabaseGate {
  database: Database | null = null;
  /** "elsewhere": another window has the account's database. Nothing is ever deleted because it did not open. */
  obstacle: 'elsewhere' | 'failure' | null = null;
  stay: Stay | null = null;

  constructor() {
    makeAutoObservable(this, { database: observableRef, stay: observableRef });
  }

  /** Opens the account's database. Gives back the function that closes it. */
  enter(userId: string): () => void {
    const stay = { userId };
    this.stay = stay;
    void this.open(stay);
    return () => {
      if (this.stay === stay) this.leave();
    };
  }

  retry(): void {
    if (this.stay) void this.open(this.stay);
  }

  /** The other window saves its changes first; if it can't, the database stays there. */
  takeOver(): void {
    if (this.stay) void this.open(this.stay, { takeOver: true });
  }

  /** Another window has closed the database here. */
  onTakenOver(path: string): void {
    if (this.database?.path !== path) return;
    this.database = null;
    this.obstacle = 'elsewhere';
  }

  private leave(): void {
    void this.database?.close();
    this.database = null;
    this.obstacle = null;
    this.stay = null;
  }

  private async open(stay: Stay, options?: { takeOver: boolean }): Promise<void> {
    this.obstacle = null;
    try {
      const database = await openRealm(stay.userId, options);
      if (this.stay === stay) this.publish(database);
      else await database.close();
    } catch (error) {
      if (this.stay !== stay) return;
      console.error('The database could not be opened.', error);
      runInAction(() => {
        this.obstacle = error instanceof DatabaseInUseError ? 'elsewhere' : 'failure';
      });
    }
  }

  /** Before any screen: what they call looks for it there. */
  private publish(database: Database): void {
    Shared.updateRealm(database);
    this.database = database;
  }
}

export const databaseGate = new DatabaseGate();
