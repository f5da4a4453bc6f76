// What the device does by itself in the next days: it rings, and a phone fills its home screen.
import { reaction } from 'mobx';
import { userStore } from '#account/userStore.ts';
import { device } from '#platform/device/device.ts';
import { cleanTaskNotification } from '#tasks/reminders/taskNotifications.ts';

/** When the user leaves the app: nobody sees the home screen before. */
export const refreshWidget = (): Promise<void> =>
  prepare(async ({ showNextDays, ringNextDays }) => {
    if (device.widgets) showNextDays(device.widgets);
    await ringNextDays();
  });

/** When series may have changed, and on each new day. */
export const refreshReminders = (): Promise<void> => prepare(({ ringNextDays }) => ringNextDays());

/** Never rejects. */
async function prepare(work: (nextDays: typeof import('./nextDays.ts')) => Promise<void>): Promise<void> {
  try {
    await work(await import('./nextDays.ts'));
  } catch (error) {
    console.error('The device did not get the next days.', error);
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
