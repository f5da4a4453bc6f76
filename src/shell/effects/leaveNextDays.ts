// What a phone rings and shows by itself while the app is closed.
import { formatDateToYMD, moveDays, toDate } from '#core/dates/day.ts';
import { getWeekStart, startOfWeekWithLocal } from '#core/dates/week.ts';
import { session } from '#core/ports.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { SharedCommon } from '#core/shared/SharedCommon.ts';
import type { WidgetMark, Widgets, WidgetTask } from '#platform/device/device.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { ringSeriesAhead } from '#tasks/reminders/seriesAhead.ts';
import { TaskStatus } from '#tasks/taskStatus.ts';

/** From the first day of this week on: more than the next 30, and all of the week that the last of them lies in. */
const DAYS = 6 * 7;

export async function leaveNextDays(widgets: Widgets): Promise<void> {
  const { realm, user } = SharedCommon;
  const userId = session.getUid();
  if (!realm || realm.isClosed || user?._id !== userId) return;
  const first = startOfWeekWithLocal(new Date());
  const days = Array.from({ length: DAYS }, (_, place) => formatDateToYMD(moveDays(first, place)));
  const lists = shownDays(days, { task_result: activeObjects(realm, Task) });
  widgets.show({
    weekStart: getWeekStart(),
    days: Object.fromEntries(
      lists.filter(({ tasks }) => tasks.length > 0).map(({ day, tasks }) => [day, tasks.map(describe)]),
    ),
  });
  await ringSeriesAhead(realm, userId);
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
