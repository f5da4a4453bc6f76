// A developer looks at the app as another user. The account itself is that of the user store, and the server decides how long it
// opens; here stands that it is a view.
import { makeAutoObservable, observableRef } from 'mobx';
import * as v from 'valibot';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { readAccount } from './accountCalls.ts';
import { userStore } from './userStore.ts';

const IMPERSONATION_SESSION = 'IMPERSONATION_SESSION';
/** Milliseconds of a view for which the server names no end. */
const USUAL_TIME = 2 * 60 * 60_000;

const view = v.object({ name: v.fallback(v.string(), ''), expiresAt: v.fallback(v.string(), '') });

const sessionRecord = v.object({
  /** The account looked at. */
  userId: v.pipe(v.string(), v.nonEmpty()),
  name: v.string(),
  /** Epoch milliseconds. */
  until: v.number(),
});
type ImpersonationSession = v.InferOutput<typeof sessionRecord>;

class ImpersonationStore {
  private session: ImpersonationSession | null = null;
  /** What is stored has been read, or replaced. */
  private isKnown = false;

  constructor() {
    makeAutoObservable<this, 'session' | 'isKnown'>(this, {
      session: observableRef,
      isKnown: false,
      // A computed value would be kept beyond its time.
      getImpersonationSession: false,
    });
  }

  /** null once the time is up. */
  getImpersonationSession(): ImpersonationSession | null {
    return this.session && this.session.until > Date.now() ? this.session : null;
  }

  /** Rejects, and marks nothing, when the session can't be stored. */
  async startImpersonation(session: ImpersonationSession): Promise<void> {
    await device.keyValue.set(IMPERSONATION_SESSION, JSON.stringify(session));
    this.replace(session);
  }

  async clearImpersonationSession(): Promise<void> {
    this.replace(null);
    try {
      await device.keyValue.remove(IMPERSONATION_SESSION);
    } catch (error) {
      AppLogger.warn('已结束的代看标记未能清除', error);
    }
  }

  /** Takes up a view that was active when the app was closed. */
  async hydrateImpersonation(): Promise<void> {
    if (this.isKnown) return;
    let json: string | null;
    try {
      json = await device.keyValue.get(IMPERSONATION_SESSION);
    } catch (error) {
      AppLogger.warn('代看标记无法读取', error);
      return;
    }
    if (this.isKnown || json === null) return;
    this.replace(readSession(json));
    if (!this.getImpersonationSession()) await this.clearImpersonationSession();
  }

  private replace(session: ImpersonationSession | null): void {
    this.session = session;
    this.isKnown = true;
  }
}

function readSession(json: string): ImpersonationSession | null {
  try {
    return v.parse(sessionRecord, JSON.parse(json));
  } catch {
    return null;
  }
}

export const impersonationStore = new ImpersonationStore();

/**
 * Opens the account that a developer may look at for a while. `result` is the answer to the one-time code. Gives the user's name; null when the answer opens no account. Rejects, and stays
 * with the present account, when the view can't be marked as one.
 */
export async function viewAsUser(result: ApiResult): Promise<string | null> {
  const account = readAccount(result);
  if (!account) return null;
  const { name, expiresAt } = v.parse(view, result.data);
  const shownName = name || '该用户';
  const until = Date.parse(expiresAt) || Date.now() + USUAL_TIME;
  await impersonationStore.startImpersonation({ userId: account.userId, name: shownName, until });
  userStore.setBoth(account.userId, account.token);
  return shownName;
}
