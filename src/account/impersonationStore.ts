// Marks that a developer looks at the app as another user. The account itself is that of the user store, and the server decides
// how long it opens.
import { makeAutoObservable, observableRef } from 'mobx';
import * as v from 'valibot';
import { device } from '#platform/device/device.ts';

const IMPERSONATION_SESSION = 'IMPERSONATION_SESSION';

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
      console.warn('The mark of an ended view is still stored.', error);
    }
  }

  /** Takes up a view that was active when the app was closed. */
  async hydrateImpersonation(): Promise<void> {
    if (this.isKnown) return;
    let json: string | null;
    try {
      json = await device.keyValue.get(IMPERSONATION_SESSION);
    } catch (error) {
      console.warn('Whether this is a view could not be read.', error);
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
