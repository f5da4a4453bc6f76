// What the user recorded in a week: the card counts it, and the reveal lets its titles drift by.
import { dateFromDateOnly, endOfDay } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { dateRangeFilter, filterBy } from '#core/records/taskConditions.ts';
import { journalWindow } from '#core/records/weekJournal.ts';
import { daysFrom, listWeekTasks } from '#core/records/weekTasks.ts';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import type { User } from '#core/schema/User.ts';
import { cutText } from '#core/texts.ts';
import { isWritten } from '#diary/useWaitingDiaries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { queryDateRecordsInRange } from '#tasks/recurring/virtualOccurrences.ts';
import type { WeekCounts } from './ReviewItem.ts';

interface TaskFilmItem {
  type: 'task';
  title: string;
  completed: boolean;
  status: number;
  /** The rule of its series. */
  recurringTaskId: string | null;
}

/**
 * `type` tells the two shapes apart. Only tasks have `completed`, `status` and `recurringTaskId`,
 * so check it before reading those.
 */
export type FilmItem = TaskFilmItem | { type: 'diary' | 'note'; title: string };

const LONGEST_TITLE = 40;

/** `weekStart` is the first day, "YYYY-MM-DD"; `waiting` comes from `useWaitingDiaries`. */
export function buildWeekFilmItems(
  database: Database,
  user: User,
  weekStart: string,
  waiting = '',
): FilmItem[] {
  const days = daysFrom(weekStart);
  const lastDay = days.at(-1)!;
  const ownTasks = activeObjects(database, Task).filtered('createdBy == $0 AND status != 9', user);
  // Grouped once for all series, so that `marksOf` is a plain lookup for each rule. A rule without
  // date records in the week is not in the map and gets an empty list.
  const marks = Map.groupBy(queryDateRecordsInRange(weekStart, lastDay), (mark) => mark.recurringTaskId);
  // Joins the stored tasks of the week with the days of the series. The range runs to the end of
  // the last day, so a task at 23:59 on Sunday is still in it.
  const tasks = listWeekTasks(
    {
      tasks: filterBy(
        ownTasks,
        dateRangeFilter(dateFromDateOnly(weekStart), endOfDay(dateFromDateOnly(lastDay))),
      ),
      rules: activeObjects(database, RecurringTask).filtered('createdBy == $0', user),
      marksOf: (ruleId) => marks.get(ruleId) ?? [],
    },
    weekStart,
  );
  // Dates written as "YYYY-MM-DD" sort as text in the order of time, so both bounds can be
  // compared as strings, and both days are included.
  const diaries = activeObjects(database, Diary).filtered(
    'createdBy == $0 AND dateString >= $1 AND dateString <= $2',
    user,
    weekStart,
    lastDay,
  );
  // Journals are looked up in `journalWindow`, not from the first to the last day, because one may
  // carry a start date slightly before the week.
  const journals = activeObjects(database, Note).filtered(
    'createdBy == $0 AND startDateString >= $1 AND startDateString <= $2',
    user,
    ...journalWindow(weekStart),
  );
  // The spread of the task comes first, so that `type`, `title` and `completed` replace what it
  // brought. A diary without a title shows its content. Notes are filtered after the cut, which
  // drops those without text.
  return [
    ...tasks.map((task) => ({
      ...task,
      type: 'task' as const,
      title: task.title || '未命名任务',
      completed: task.status === TaskStatus.Finished,
    })),
    ...diaries.items
      .filter((diary) => isWritten(diary, waiting))
      .map(({ title, content }) => ({
        type: 'diary' as const,
        title: cutText(title || content, LONGEST_TITLE),
      })),
    ...Array.from(journals, ({ content }) => ({
      type: 'note' as const,
      title: cutText(content, LONGEST_TITLE),
    })).filter(({ title }) => title !== ''),
  ];
}

/**
 * Notes add to neither number. The days of a series count one by one: a daily series with six days
 * left adds six to `taskTotal`.
 */
export function countWeek(items: readonly FilmItem[]): WeekCounts {
  const tasks = items.filter((item) => item.type === 'task');
  return {
    taskTotal: tasks.length,
    taskCompleted: tasks.filter(({ completed }) => completed).length,
    diaryCount: items.filter(({ type }) => type === 'diary').length,
  };
}
