/*
 * Gathers what is left to do of one recurring series, split at the start of today into overdue and
 * current. Stored tasks come from two queries, the virtual ones from the days that `untouchedDays`
 * gives; both kinds are then merged by time. The result is kept until one of its sources changes.
 */
import { startOfDay, toDate } from '#core/dates/day.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useSteady } from '#platform/screen/gestures/useSteady.ts';
import { TaskQuery } from '#tasks/queries/TaskQuery.ts';
import { sourcesOfDays, untouchedDays } from '#tasks/recurring/untouchedDays.ts';
import { readOccurrences, type VirtualTask } from '#tasks/recurring/virtualOccurrences.ts';
import { useTaskView } from './useTaskView.ts';

/** A series that nobody has cared about for years would fill its card. */
const MOST_OVERDUE = 31;

export type OpenOccurrence = Task | VirtualTask;

interface OpenOccurrences {
  /** The latest of them. */
  overdue: readonly OpenOccurrence[];
  /** Today's, and those that are stored ahead. */
  current: readonly OpenOccurrence[];
}

/** What is still to do of one series. The caller draws itself again when a new day begins. */
export function useOpenOccurrences(rule: RecurringTask): OpenOccurrences {
  const tasks = activeObjects(useDatabase(), Task);
  return useSteady(
    useTaskView((memory) => {
      const today = startOfDay(new Date());
      const overdue = TaskQuery.recurringOverdue(tasks, rule._id, today).current();
      const upcoming = TaskQuery.recurringUpcoming(tasks, rule._id, today).current();
      return memory.get([overdue, upcoming, ...sourcesOfDays(rule, today)], () => {
        const untouched = latestUntouched(rule, today);
        // Virtual occurrences come in one list, so they are split here; the queries have already
        // split the stored ones.
        const isPast = ({ time }: VirtualTask) => toDate(time!) < today;
        return {
          overdue: inOrder([...overdue, ...untouched.filter(isPast)]).slice(-MOST_OVERDUE),
          current: inOrder([...upcoming, ...untouched.filter((task) => !isPast(task))]),
        };
      });
    }, true),
  );
}

/**
 * Days arrive latest first and are turned round by `unshift`. It stops at 32, one above the limit:
 * if today is among them, 31 past days still remain.
 */
function latestUntouched(rule: RecurringTask, today: Date): VirtualTask[] {
  const days: string[] = [];
  for (const day of untouchedDays(rule, today)) {
    days.unshift(day);
    if (days.length > MOST_OVERDUE) break;
  }
  return readOccurrences([rule])(days).flat();
}

/**
 * Sorts in place, so it must be given a fresh array, never the result of a query.
 */
const inOrder = (tasks: OpenOccurrence[]): OpenOccurrence[] =>
  tasks.sort((a, b) => Number(toDate(a.time!)) - Number(toDate(b.time!)));
