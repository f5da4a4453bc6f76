// Leaves the account. Its database stays on the device and opens again when the same account signs in.
import { HomeDrawerType } from '#core/HomeDrawerType.ts';
import { Shared } from '#core/Shared.ts';
import { cleanTaskNotification } from '#tasks/reminders/taskNotifications.ts';
import { impersonationStore } from './impersonationStore.ts';
import { userStore } from './userStore.ts';

/** Nothing that fails on the way keeps the user signed in. */
export async function logoutUser(): Promise<void> {
  const { qbid } = userStore;
  await impersonationStore.clearImpersonationSession();
  // Before the account goes: none of its reminders may come up under the next one.
  try {
    await cleanTaskNotification();
  } catch (error) {
    console.error('The reminders of the account could not be cancelled.', error);
  }
  if (userStore.qbid !== qbid) return;
  userStore.clearUser();
  Shared.updateDrawerType({ type: HomeDrawerType.today });
}
