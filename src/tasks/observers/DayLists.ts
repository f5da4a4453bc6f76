// What the views show day by day: stored tasks and virtual occurrences in one order. A change touches only its own day.
import { dateFromDateOnly } from '#core/dates/day.ts';
import { filterBy, onDayFilter } from '#core/records/taskConditions.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { snapshotAllTasks, type TaskSnapshot } from '#tasks/queries/TaskQuery.ts';
import type { VirtualTask } from '#tasks/recurring/virtualOccurrences.ts';
import { getRankDir, sortTasks } from '#tasks/order/taskSort.ts';
import { DayMemory } from './DayMemory.ts';
import { Remembered } from './Remembered.ts';
import type { VirtualDays } from './VirtualDays.ts';

export type ShownTask = TaskSnapshot | VirtualTask;

/** Screens share it. */
export interface DayList {
  /** "YYYY-MM-DD" */
  readonly day: string;
  readonly tasks: readonly ShownTask[];
}

interface StoredDay {
  readonly day: string;
  readonly stored: Results<Task>;
  readonly list: Remembered<DayList>;
}

export class DayLists {
  readonly #virtualDays: VirtualDays;
  readonly #days: DayMemory<StoredDay>;

  constructor(tasks: Results<Task>, virtualDays: VirtualDays) {
    this.#virtualDays = virtualDays;
    this.#days = new DayMemory((day) => ({
      day,
      stored: filterBy(tasks, onDayFilter(dateFromDateOnly(day))),
      list: new Remembered(),
    }));
  }

  /** One for each of the ascending days, the same object until it changes. */
  on(days: readonly string[]): readonly DayList[] {
    const virtual = this.#virtualDays.on(days);
    const direction = getRankDir();
    return this.#days.get(days).map(({ day, stored, list }, i) =>
      list.get([stored.current(), virtual[i], direction], () => ({
        day,
        tasks: sortTasks([...snapshotAllTasks(stored), ...virtual[i]!]),
      })),
    );
  }
}
