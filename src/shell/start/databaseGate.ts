// The open database of the signed-in account. While there is none, it says why.
import { makeAutoObservable, observableRef } from 'mobx';
import { userStore } from '#account/userStore.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { openRealm } from '#core/records/openRealm.ts';
import { Shared } from '#core/shared/Shared.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { DatabaseInUseError } from '#platform/objectdb/storage/windowLock.ts';

export type DatabaseObstacle = 'elsewhere' | 'newer' | 'failure';

/** One stay of an account: late news of an earlier one must not count. */
interface Stay {
  readonly userId: string;
  isOpening: boolean;
}

/** Each lasts about a second. On a busy device, a reloaded page has to wait for the one that it was before. */
const ATTEMPTS = 10;

const isSignedIn = ({ userId }: Stay): boolean => userStore.qbid === userId;

function obstacleOf(error: unknown): DatabaseObstacle {
  if (error instanceof DatabaseInUseError) return 'elsewhere';
  return error instanceof DOMException && error.name === 'VersionError' ? 'newer' : 'failure';
}

class DatabaseGate {
  database: Database | null = null;
  /**
   * "elsewhere": another window has the account's database. "newer": a later version of the app has written it. Nothing is ever deleted
   * because it did not open.
   */
  obstacle: DatabaseObstacle | null = null;
  stay: Stay | null = null;
  /** The user wants the data here, wherever it is open now. */
  private isClaimed = false;

  constructor() {
    makeAutoObservable<this, 'isClaimed'>(this, {
      database: observableRef,
      stay: observableRef,
      isClaimed: false,
    });
  }

  /** Opens the account's database. Gives back the function that closes it. */
  enter(userId: string): () => void {
    const stay: Stay = { userId, isOpening: false };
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
  async takeOver(): Promise<void> {
    this.isClaimed = true;
    await userStore.reload();
    // The account that the other window has signed in to meanwhile opens by itself.
    if (this.stay && isSignedIn(this.stay)) void this.open(this.stay);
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

  private async open(stay: Stay): Promise<void> {
    this.obstacle = null;
    if (stay.isOpening || this.database) return;
    stay.isOpening = true;
    let attempts = 0;
    do {
      await this.attempt(stay);
      attempts += 1;
    } while (this.isWaiting(stay) && (this.isClaimed || attempts < ATTEMPTS));
    stay.isOpening = false;
  }

  private isWaiting(stay: Stay): boolean {
    const mayOpenYet = this.obstacle === null || this.obstacle === 'elsewhere';
    return this.stay === stay && isSignedIn(stay) && this.database === null && mayOpenYet;
  }

  private async attempt(stay: Stay): Promise<void> {
    const takeOver = this.isClaimed;
    this.isClaimed = false;
    try {
      const database = await openRealm(stay.userId, { takeOver });
      // The window that had it until now may have left the account.
      if (this.obstacle) await userStore.reload();
      if (this.stay === stay && isSignedIn(stay)) this.publish(database);
      else await database.close();
    } catch (error) {
      if (this.stay === stay && !this.isClaimed) this.report(error);
    }
  }

  private report(error: unknown): void {
    this.obstacle = obstacleOf(error);
    if (this.obstacle === 'failure') AppLogger.error('数据库打开失败', error);
  }

  /** Before any screen: what they call looks for it there. */
  private publish(database: Database): void {
    Shared.updateRealm(database);
    this.database = database;
    this.obstacle = null;
  }
}

export const databaseGate = new DatabaseGate();
