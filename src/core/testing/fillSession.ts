// Who is signed in, for tests that need no accounts.
import { session } from '#core/ports.ts';

/** `getUid` gives an empty text while it is nobody. */
export const fillSession = (getUid: () => string): void =>
  session.fill({
    getUid,
    getToken: () => (getUid() === '' ? '' : 'token'),
    isCurrentUserGuest: () => false,
    tryRenewAccessToken: async () => 'refused',
    logoutUser: async () => {},
  });
