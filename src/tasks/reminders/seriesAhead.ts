// Series ring by their rules: no day has to be stored for it. The device can't unfold a series by itself, so it gets the reminders of
// the next 30 days in advance, each under the id that the occurrence will have once it is stored.
import { addDays } from 'date-fns/addDays';
import { dayNumber, formatDateToYMD, moveDays, toDate } from '#core/dates/day.ts';
import { generatedId } from '#core/records/hashedId.ts';
import { activeObjects, queryModel } from '#core/records/recordLayer.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { dayShiftOf, generatedDay, localDayOf } from '#core/series/generatedDay.ts';
import { readSeries } from '#core/series/readSeries.ts';
import type { ShownNotification, TriggerNotification } from '#platform/device/Notifications.ts';
import { device } from '#platform/device/device.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import { createFromMasterWithTime } from '#tasks/recurring/recurringEngine.ts';
import { readOccurrences } from '#tasks/recurring/virtualOccurrences.ts';
import { runWrite } from '#tasks/runWrite.ts';
import { ringsAt } from './reminderRules.ts';
import {
  askToOpenApp,
  cleanTaskNotificationById,
  followAccount,
  getAllNoti,
  isAhead,
  type NotifiedTask,
  type OccurrenceAhead,
  updateTaskNotification,
} from './taskNotifications.ts';

const DAYS_AHEAD = 30;
/** A task can ring so many days before its own. */
const MOST_DAYS_BEFORE = 7;

interface Ring extends Pick<NotifiedTask, 'title' | 'reminderConfig'> {
  date: Date;
  occurrence: OccurrenceAhead;
}

const inTurn = takeTurns();

/** Tells the device what differs from what it has. */
export const ringSeriesAhead = (database: Database, userId: string): Promise<void> =>
  inTurn(async () => {
    const isCurrent = followAccount(database, userId);
    const [all, shown] = await Promise.all([getAllNoti(), device.notifications.getShown()]);
    if (!isCurrent()) return;
    const { missing, unfounded } = compare(database, all);
    unfounded.push(...findOutdated(database, shown));
    for (const { date, ...task } of missing) {
      // The user may have stored it meanwhile.
      if (database.find(Task, task._id)) continue;
      // The device takes one order after the other.
      await updateTaskNotification(task, date);
      if (!isCurrent()) return;
    }
    for (const id of unfounded)
      if (isCurrent() && !database.find(Task, id)) await cleanTaskNotificationById(id);
    if (isCurrent()) await askToOpenApp(lastNoon(database));
  });

/** Before the series of a closed app fall silent; null when none goes on for so long. */
function lastNoon(database: Database): Date | null {
  const noon = moveDays(new Date(), DAYS_AHEAD - 1);
  noon.setHours(12);
  return ringingRules(database).some((rule) => readSeries(rule)?.nextAfterDay(noon)) ? noon : null;
}

function compare(database: Database, all: readonly TriggerNotification[]) {
  const ahead = all.filter((notification) => isAhead(database, notification));
  const pending = new Map(ahead.map((notification) => [keyOf(notification.data), notification]));
  const missing = ringsAhead(database).flatMap((ring) => {
    const { title, date, occurrence } = ring;
    const key = keyOf(occurrence);
    const known = pending.get(key);
    pending.delete(key);
    if (known?.timestamp === date.getTime() && known.body === title) return [];
    const _id = known?.id ?? generatedId(database, Task, occurrence.recurringTaskId, occurrence.day);
    return [{ _id, ...ring }];
  });
  // What is left is for days that the series doesn't have any more.
  return { missing, unfounded: Array.from(pending.values(), ({ id }) => id) };
}

/** Of those that have rung: what was done, deleted or silenced since, though nobody ever stored it. */
function findOutdated(database: Database, shown: readonly ShownNotification[]): string[] {
  const unstored = shown.filter(({ id }) => !database.find(Task, id));
  if (unstored.length === 0) return [];
  const oldest = new Date(Math.min(...unstored.map(({ timestamp }) => timestamp)));
  // None rings after its day, but that may have been another one in the time zone where it rang.
  const firstDay = dayNumber(oldest) - dayNumber(new Date()) - 1;
  const founded = new Set<string>(
    ringsFrom(database, firstDay).map(({ occurrence: { recurringTaskId, day } }) =>
      generatedId(database, Task, recurringTaskId, day),
    ),
  );
  return unstored.map(({ id }) => id).filter((id) => !founded.has(id));
}

const keyOf = ({ recurringTaskId, day }: Partial<OccurrenceAhead>) => `${recurringTaskId} ${day}`;

function ringsAhead(database: Database): Ring[] {
  const now = new Date();
  const end = addDays(now, DAYS_AHEAD);
  return ringsFrom(database, 0).filter(({ date }) => date > now && date <= end);
}

const ringingRules = (database: Database): RecurringTask[] =>
  activeObjects(database, RecurringTask).items.filter(({ task }) => task?.reminderConfig.type);

/** Of all open days that aren't stored, from the first one on, which counts from today. */
function ringsFrom(database: Database, firstDay: number): Ring[] {
  const rules = ringingRules(database);
  const shifts = new Map<string, number>(rules.map((rule) => [rule._id, dayShiftOf(rule)]));
  const days = Array.from({ length: DAYS_AHEAD + MOST_DAYS_BEFORE + 1 - firstDay }, (_, place) =>
    formatDateToYMD(moveDays(new Date(), firstDay + place)),
  );
  return readOccurrences(rules)(days).flatMap((occurrences, place) =>
    occurrences.flatMap((task) => {
      const date = ringsAt(task);
      const { title, reminderConfig } = task;
      const recurringTaskId = task.recurringTaskId ?? '';
      if (!date) return [];
      const day = generatedDay(toDate(days[place]!), shifts.get(recurringTaskId) ?? 0);
      return [{ title, reminderConfig, date, occurrence: { recurringTaskId, day } }];
    }),
  );
}

/** Takes the data of the notification. null: the series doesn't have the day any more. */
export function storePressedOccurrence({
  recurringTaskId = '',
  day = '',
}: Partial<OccurrenceAhead>): Task | null {
  const { realm } = currentOwner();
  const rule = queryModel(RecurringTask, recurringTaskId, { realm });
  if (!rule) return null;
  return runWrite(() => createFromMasterWithTime(realm, rule, localDayOf(day, dayShiftOf(rule))), realm);
}
