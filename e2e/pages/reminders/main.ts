// A page for browser tests: the task engine with the notifications of a real browser, without a screen.
import { installSession } from '#account/installSession.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { queryTaskDoc, updateTaskDoc } from '#core/records/taskDocs.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { createBrowserDevice } from '#platform/device/browser/browserDevice.ts';
import { device } from '#platform/device/device.ts';
import type { NotificationPress } from '#platform/device/Notifications.ts';
import { shownNotifications, startServiceWorker } from '#platform/device/browser/serviceWorker.ts';
import { updateTaskStatusPure, updateTimeOnly } from '#tasks/recurring/changeTask.ts';
import { checkedAndCleanNotification } from '#tasks/reminders/checkReminderInMonth.ts';
import { getAllNoti } from '#tasks/reminders/taskNotifications.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';

/**
 * The listener below and the test share this one array. Presses are added in the order they come,
 * and nothing here empties it.
 */
const presses: NotificationPress[] = [];

const reminders = {
  presses,

  /** A task that rings ten minutes before its time; gives its id. */
  add: (title: string, when: string): string =>
    addTask(when, { title, reminderConfig: { type: 1, data: 10 } })._id,

  setStatus: (id: string, status: number): void => updateTaskStatusPure(queryTaskDoc(id)!, status),

  // A text with a time but no offset is read as local time, a bare date as midnight UTC.
  move: (id: string, time: string): void =>
    updateTimeOnly(currentOwner().realm, queryTaskDoc(id)!, new Date(time)),

  /** As a sync does with what another device has finished. */
  async finishElsewhere(id: string): Promise<void> {
    // Writes the status straight into the record, without updateTaskStatusPure as in `setStatus`.
    // The check that follows has to find the finished task by itself.
    currentOwner().realm.write(() => updateTaskDoc(queryTaskDoc(id)!, { status: 2 }));
    await checkedAndCleanNotification();
  },

  // Sorted by text, so a test can compare the list without knowing the order in which
  // notifications are kept.
  pending: async (): Promise<string[]> => (await getAllNoti()).map(({ body }) => body).toSorted(),

  async shown(): Promise<string[]> {
    const notifications = await shownNotifications.get(await navigator.serviceWorker.ready);
    return notifications.map(({ title, body }) => `${title}: ${body}`);
  },
};

declare global {
  interface Window {
    reminders: typeof reminders;
  }
}

// Not awaited here: `ready` below resolves once a worker is active. If none ever is, it stays
// pending and the handles never appear.
void startServiceWorker();
// Must come before the next line, which already uses the device's notifications.
device.fill(await createBrowserDevice());
device.notifications.onPress((press) => presses.push(press));
installSession();
await openTestRealm();
await navigator.serviceWorker.ready;
// Set after every await, so a test that waits for it finds session, realm and worker in place.
window.reminders = reminders;
