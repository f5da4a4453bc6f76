// Makes the notifications of the next 30 days agree with the database, after other devices changed it.
import { addDays } from 'date-fns/addDays';
import { LAST_HANDLE_REMINDER } from '#core/constants.ts';
import { formatDateToYMD } from '#core/dates/day.ts';
import { session } from '#core/ports.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { activeObjects, queryModel } from '#core/records/recordLayer.ts';
import { andCond, cond, filterBy, scheduleCond, unfinishedFilter } from '#core/records/taskConditions.ts';
import { updateTaskDoc } from '#core/records/taskDocs.ts';
import { type ReminderConfig, Task } from '#core/schema/Task.ts';
import type { User } from '#core/schema/User.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import { StorageUtil } from '#core/shared/StorageUtil.ts';
import { device } from '#platform/device/device.ts';
import type { TriggerNotification } from '#platform/device/Notifications.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { changeQuietly } from '#tasks/recurring/copiedParts.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { mergeReminderConfig, ReminderType, ringsAt } from './reminderRules.ts';
import {
  cleanTaskNotificationById,
  followAccount,
  getAllNoti,
  isAhead,
  notifiedTaskId,
  updateTaskNotification,
} from './taskNotifications.ts';

const DAYS_AHEAD = 30;

/** Milliseconds between two scans that nobody forces. */
const SHORTEST_INTERVAL = 300_000;

export async function checkReminderInMonth(
  database: Database,
  user: User | null,
  force = false,
): Promise<void> {
  if (!user) return;
  const isCurrent = followAccount(database, user._id);
  if (!force && (await wasJustDone())) return;
  const pending = Map.groupBy(await getAllNoti(), notifiedTaskId);
  if (!isCurrent()) return;
  const dueIds = Array.from(tasksWithReminder(database, new Date()), ({ _id }) => _id);
  // A task that was moved further away still has its old notification here.
  for (const taskId of new Set([...dueIds, ...pending.keys()])) {
    if (!isCurrent()) return;
    const task = taskId ? queryModel(Task, taskId, { realm: database }) : null;
    if (!task || hasRightNotification(task, pending.get(task._id))) continue;
    const notificationId = await updateTaskNotification(task, ringsAt(task));
    if (notificationId && isCurrent()) storeReminder(database, task);
  }
  if (dueIds.length > 0 && isCurrent()) await StorageUtil.setIntWithKey(LAST_HANDLE_REMINDER, Date.now());
}

async function wasJustDone(): Promise<boolean> {
  const lastScan = (await StorageUtil.getIntWithKey(LAST_HANDLE_REMINDER)) || 0;
  return Date.now() - lastScan < SHORTEST_INTERVAL;
}

function tasksWithReminder(database: Database, now: Date) {
  const [from, to] = [now, addDays(now, DAYS_AHEAD)].map((time) => ({ day: formatDateToYMD(time), time }));
  const hasReminder = cond('reminderConfig.@count > 0');
  return filterBy(
    activeObjects(database, Task),
    andCond(scheduleCond(from, to), unfinishedFilter, hasReminder),
  );
}

function hasRightNotification(task: Task, pending: readonly TriggerNotification[] = []): boolean {
  const instant = ringsAt(task)?.getTime() ?? 0;
  // What has rung already stays as it is: asked for again, it would ring after every sync.
  if (instant <= Date.now()) return pending.length === 0;
  const [only] = pending;
  return pending.length === 1 && only?.timestamp === instant && only.body === task.title;
}

/** No edit that another device made offline is beaten by this. */
function storeReminder(database: Database, task: Task): void {
  const { time, dateOnly, reminderConfig: stored } = task;
  const merged = mergeReminderConfig(time, stored, dateOnly);
  if (isSameReminder(stored, merged)) return;
  runWrite(() => changeQuietly(task, () => updateTaskDoc(task, { reminderConfig: merged })), database);
}

/** A days-before reminder rings by the local clock: two devices in different zones would correct each other for ever. */
function isSameReminder(stored: ReminderConfig, merged: ReminderConfig): boolean {
  const isLocal = merged.type === ReminderType.DaysBefore && stored.reminderDate;
  const expected = isLocal ? { ...merged, reminderDate: stored.reminderDate } : merged;
  return deepEqual(toJSONPure(stored), toJSONPure(expected));
}

/** Withdraws the notifications, pending and shown, of tasks that another device deleted, finished or silenced. */
export async function checkedAndCleanNotification(): Promise<void> {
  const { realm } = SharedCommon;
  if (!realm) return;
  const isCurrent = followAccount(realm, session.getUid());
  const [pending, shown] = await Promise.all([getAllNoti(), device.notifications.getShown()]);
  if (!isCurrent()) return;
  const stored = pending.filter((notification) => !isAhead(realm, notification));
  // An occurrence can ring before it is stored.
  const shownIds = shown.map(({ id }) => id).filter((id) => realm.find(Task, id));
  const taskIds = new Set([...stored.map(notifiedTaskId), ...shownIds]);
  for (const taskId of taskIds) {
    if (!isCurrent()) return;
    if (!taskId) continue;
    const task = queryModel(Task, taskId, { realm });
    if (!task || !ringsAt(task)) await cleanTaskNotificationById(taskId);
  }
}
