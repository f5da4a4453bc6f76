// What the device does by itself in the next days: it rings, and a phone fills its home screen.
import { reaction } from 'mobx';
import { userStore } from '#account/userStore.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import { cleanTaskNotification } from '#tasks/reminders/taskNotifications.ts';

/** Nobody sees the home screen before the user leaves the app. Gives back the function that ends it. */
export const refreshWidgetWhenLeft = (): (() => void) =>
  device.appState.subscribe((state) => {
    if (state === 'background') void refreshWidget();
  });

const refreshWidget = () =>
  prepare(async ({ showNextDays, ringNextDays }) => {
    if (device.widgets) showNextDays(device.widgets);
    await ringNextDays();
  });

/** When tasks may have changed, on each new day, and after a journey. */
export const refreshReminders = (): Promise<void> => prepare(({ ringNextDays }) => ringNextDays());

/** Never rejects. */
async function prepare(work: (nextDays: typeof import('./nextDays.ts')) => Promise<void>): Promise<void> {
  try {
    await work(await import('./nextDays.ts'));
  } catch (error) {
    AppLogger.error('未能把接下来几天的任务交给设备', error);
  }
}

/** Nothing of an account rings or stands on the home screen once the user has left it. Gives back the function that ends it. */
export const clearAfterAccount = (): (() => void) =>
  reaction(
    () => userStore.departures,
    () => {
      void cleanTaskNotification();
      device.widgets?.show({ weekStart: 1, days: {} });
    },
  );
