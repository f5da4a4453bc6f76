// A phone rings and fills its home screen while the app is closed, but can't unfold a series: it gets the next days in advance.
import { reaction } from 'mobx';
import { userStore } from '#account/userStore.ts';
import { device, type Widgets } from '#platform/device/device.ts';
import { cleanTaskNotification } from '#tasks/reminders/taskNotifications.ts';

/** When the user leaves the app: nobody sees the home screen before. */
export const refreshWidget = (): Promise<void> =>
  leaveOnPhone(async (widgets, { showNextDays, ringNextDays }) => {
    showNextDays(widgets);
    await ringNextDays();
  });

/** When series may have changed without the user. */
export const refreshReminders = (): Promise<void> => leaveOnPhone((_, { ringNextDays }) => ringNextDays());

type NextDays = typeof import('./nextDays.ts');

/** Never rejects. */
async function leaveOnPhone(leave: (widgets: Widgets, nextDays: NextDays) => Promise<void>): Promise<void> {
  if (!device.widgets) return;
  try {
    await leave(device.widgets, await import('./nextDays.ts'));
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
