// Who is signed in, and what happens to a refused token. The accounts own the far side.
import { port } from '#platform/port.ts';

/** "refused": the server said no. "unreachable": no answer, so nothing may be concluded from it. */
export type RenewalResult = 'renewed' | 'refused' | 'unreachable';

export const session = port<{
  /** Empty while nobody is signed in. */
  getUid(): string;
  getToken(): string;
  isCurrentUserGuest(): boolean;
  /** Joins the renewal in flight, if there is one. */
  tryRenewAccessToken(): Promise<RenewalResult>;
  logoutUser(): Promise<void>;
}>('session');
