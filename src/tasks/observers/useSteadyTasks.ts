import { toDate } from '#core/dates/day.ts';
import { useSteadyOrder } from '#platform/screen/gestures/useSteady.ts';
import type { ShownTask } from './DayLists.ts';

/** None of them moves under the finger while the user ticks off one after the other. */
export const useSteadyTasks = (tasks: readonly ShownTask[]): readonly ShownTask[] =>
  useSteadyOrder(tasks, keyOf);

/** The first tick of an occurrence stores it, with an id of its own. */
const keyOf = ({ _id, recurringTaskId, time }: ShownTask): string =>
  recurringTaskId && time ? `${recurringTaskId} ${toDate(time).getTime()}` : _id;
