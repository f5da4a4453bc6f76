// What the device does by itself in the next days: it rings, and a phone shows them on its home screen.
import { formatDateToYMD, moveDays, toDate } from '#core/dates/day.ts';
import { getWeekStart, startOfWeekWithLocal } from '#core/dates/week.ts';
import { session } from '#core/ports.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { WidgetMark, Widgets, WidgetTask } from '#platform/device/device.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { checkedAndCleanNotification, checkReminderInMonth } from '#tasks/reminders/checkReminderInMonth.ts';
import { ringSeriesAhead } from '#tasks/reminders/seriesAhead.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

/** From the first day of this week on: more than the next 30, and all of the week that the last of them lies in. */
const DAYS = 6 * 7;

/** null until the account's own record is there. */
function currentStay() {
  const { realm, user } = SharedCommon;
  const userId = session.getUid();
  return realm && !realm.isClosed && user?._id === userId ? { realm, user, userId } : null;
}

/**
 * Stored tasks as well: on a journey whole days ring by other clocks, and a day of a series can have lost its reminder as it was
 * stored.
 */
export async function ringNextDays(): Promise<void> {
  const stay = currentStay();
  if (!stay) return;
  // An upload may have brought the news that a task or its list is gone, and no full sync follows it.
  await checkedAndCleanNotification();
  await checkReminderInMonth(stay.realm, stay.user, true);
  await ringSeriesAhead(stay.realm, stay.userId);
}

export function showNextDays(widgets: Widgets): void {
  const stay = currentStay();
  if (!stay) return;
  const first = startOfWeekWithLocal(new Date());
  const days = Array.from({ length: DAYS }, (_, place) => formatDateToYMD(moveDays(first, place)));
  const lists = shownDays(days, { task_result: activeObjects(stay.realm, Task) });
  widgets.show({
    weekStart: getWeekStart(),
    days: Object.fromEntries(lists.map(({ day, tasks }) => [day, tasks.map(describe)])),
  });
}

const describe = (task: ShownTask): WidgetTask => ({
  title: task.title,
  time: task.time && task.isWhole === false ? toDate(task.time).toTimeString().slice(0, 5) : '',
  mark: markOf(task),
});

const RINGS: readonly WidgetMark[] = ['none', 'low', 'middle', 'high'];

function markOf({ status, level }: ShownTask): WidgetMark {
  if (status === TaskStatus.Finished) return 'finished';
  if (status === TaskStatus.Abandoned) return 'abandoned';
  return RINGS[level] ?? 'none';
}
