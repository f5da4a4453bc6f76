// Whether the signed-in account is a visitor's.
import { Shared } from '#core/shared/Shared.ts';
import { userStore } from './userStore.ts';

/** Also while the account's record has not arrived: the record of the account before it says nothing of this one. */
export function isCurrentUserGuest(): boolean {
  const { user } = Shared;
  return user?._id !== userStore.qbid || !user.isFormal;
}
