// A phone rings and fills its home screen while the app is closed, but can't unfold a series: it gets the next days in advance.
import { reaction } from 'mobx';
import { userStore } from '#account/userStore.ts';
import { device } from '#platform/device/device.ts';
import { cleanTaskNotification } from '#tasks/reminders/taskNotifications.ts';

/** Never rejects. */
export async function refreshWidget(): Promise<void> {
  if (!device.widgets) return;
  try {
    const { leaveNextDays } = await import('./leaveNextDays.ts');
    await leaveNextDays(device.widgets);
  } catch (error) {
    console.error('The phone did not get the next days.', error);
  }
}

/** Nothing of an account rings or stands on the home screen once the user has left it. Gives back the function that ends it. */
export const clearAfterAccount = (): (() => void) =>
  reaction(
    () => userStore.qbid,
    (_, before) => {
      if (before === '') return;
      void cleanTaskNotification();
      device.widgets?.show({ weekStart: 1, days: {} });
    },
  );
