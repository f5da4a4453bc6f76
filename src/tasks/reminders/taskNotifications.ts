// The notifications of tasks on this device: one for each task at most, under the task's id. One more belongs to none.
import { getYMDHM } from '#core/dates/dateText.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { session } from '#core/ports.ts';
import { type ReminderConfig, Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { TriggerNotification } from '#platform/device/Notifications.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { ReminderType } from './reminderRules.ts';
import { askForPermission } from './ringPermission.ts';

const CHANNEL = {
  id: 'TaskReminder',
  name: '任务通知',
  importance: 'high',
  vibrationPattern: [300, 500],
  lightColor: '#ff0000',
} as const;

/** What a notification needs to know of its task. */
export interface NotifiedTask {
  readonly _id: string;
  readonly title: string;
  readonly reminderConfig: Pick<ReminderConfig, 'type'>;
  /** The series that it belongs to. */
  readonly recurringTaskId?: string | null;
  /** Not stored yet. */
  readonly occurrence?: OccurrenceAhead;
}

/** An occurrence by its series and the day that it is generated for. */
export interface OccurrenceAhead {
  recurringTaskId: string;
  /** "YYYY-MM-DD" */
  day: string;
}

/** Orders reach the device one after another: a cancellation must not overtake the scheduling that it undoes. */
const inOrder = takeTurns();

let timesAllCancelled = 0;

/** Gives a function that answers true until all notifications are cancelled, as at sign-out. */
function watchCancellation(): () => boolean {
  const atStart = timesAllCancelled;
  return () => timesAllCancelled === atStart;
}

/**
 * Ties a scan of the reminders to the account that it began for: gives a function to ask after every wait. Once it answers
 * no, the scan must end. It would bring back what a sign-out has cancelled, or judge the tasks of one account by the
 * database of another.
 */
export function followAccount(database: Database, userId: string): () => boolean {
  const isKept = watchCancellation();
  return () =>
    isKept() && SharedCommon.realm === database && !database.isClosed && session.getUid() === userId;
}

/**
 * Replaces the notification of the task. Without a date, with a past one and when the device refuses, none is left.
 * Gives the id of the notification, or an empty text.
 */
export const updateTaskNotification = (task: NotifiedTask, date: Date | null): Promise<string> =>
  inOrder(async () => {
    try {
      if (date && date.getTime() > Date.now()) return await schedule(task, date);
    } catch (error) {
      AppLogger.warn('【任务通知】安排失败', error);
    }
    await device.notifications.cancel(task._id);
    return '';
  });

export const cleanTaskNotificationById = (taskId: string): Promise<void> =>
  inOrder(() => device.notifications.cancel(taskId));

/** Without a task: all notifications of the app, pending and shown. */
export function cleanTaskNotification(task?: Pick<NotifiedTask, '_id'>): Promise<void> {
  if (task) return cleanTaskNotificationById(task._id);
  timesAllCancelled++;
  return inOrder(() => device.notifications.cancelAll());
}

const OPENING = 'OPENING';

/**
 * A phone rings while the app is closed, but series only on the days that it was told of. Whoever never opens the app is asked to at the
 * given time. null: no series would fall silent.
 */
export const askToOpenApp = (date: Date | null): Promise<void> =>
  inOrder(async () => {
    const { notifications, systemSettings } = device;
    // A browser rings only while the app is open.
    if (!systemSettings) return;
    const known = (await notifications.getPending()).find(({ id }) => id === OPENING);
    if (known?.timestamp === date?.getTime()) return;
    if (!date) {
      await notifications.cancel(OPENING);
      return;
    }
    await refreshChannel();
    await notifications.schedule({
      id: OPENING,
      title: 'Kestova',
      body: '请打开一次Kestova，否则周期任务将停止提醒',
      channelId: CHANNEL.id,
      data: { type: OPENING },
      timestamp: date.getTime(),
    });
  });

/** Those still to come. */
export const getAllNoti = (): Promise<TriggerNotification[]> => device.notifications.getPending();

/** The id of the task that the notification belongs to, if it is one of a task. */
export const notifiedTaskId = ({ data }: TriggerNotification): string | undefined =>
  data.type === 'TASK' ? data._id : undefined;

/** Whether it is for an occurrence that is still to be stored. `ringSeriesAhead` alone looks after those. */
export const isAhead = (database: Database, { id, data }: TriggerNotification): boolean =>
  data.day !== undefined && database.find(Task, id) === null;

export async function getNotificationStatus(): Promise<boolean> {
  try {
    return (await device.notifications.getPermission()) === 'granted';
  } catch {
    return false;
  }
}

async function schedule(task: NotifiedTask, date: Date): Promise<string> {
  const { _id, title, reminderConfig, occurrence } = task;
  const series = occurrence?.recurringTaskId ?? task.recurringTaskId;
  // Nobody waits for the answer: the user may take long, and a later "yes" lets the notification through as well.
  void askForPermission();
  await refreshChannel();
  await device.notifications.schedule({
    id: _id,
    title: 'Kestova',
    body: title,
    channelId: CHANNEL.id,
    data: { type: 'TASK', _id, ...occurrence },
    timestamp: date.getTime(),
    ...(reminderConfig.type === ReminderType.DaysBefore && { clock: getYMDHM(date) }),
    ...(series && { series }),
    isOngoing: true,
    isOnLockScreen: true,
    lightsUpScreen: true,
  });
  return _id;
}

/** A phone shows nothing without it, so it is there also when the sounds can't be read. */
async function refreshChannel(): Promise<void> {
  const { notifications } = device;
  try {
    const [sound] = await notifications.getAlarmSounds().catch(() => []);
    await notifications.createChannel(sound ? { ...CHANNEL, sound } : CHANNEL);
  } catch (error) {
    AppLogger.warn('【任务通知】渠道创建失败', error);
  }
}
