// Gives the layers below the accounts what they ask of them.
import { session } from '#core/ports.ts';
import { isCurrentUserGuest } from './checkSignIn.ts';
import { leaveAccount } from './logoutUser.ts';
import { tryRenewAccessToken } from './tryRenewAccessToken.ts';
import { userStore } from './userStore.ts';

/** Called once, before the first call to the server. */
export function installSession(): void {
  session.fill({
    getUid: () => userStore.qbid,
    getToken: () => userStore.token,
    isCurrentUserGuest,
    tryRenewAccessToken,
    logoutUser: leaveAccount,
  });
}
