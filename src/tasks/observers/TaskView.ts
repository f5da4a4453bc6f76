// What one screen shows of the live tasks. It stands still while the screen is hidden: nothing is asked or worked out then.
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { UserData } from '#core/schema/UserData.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { taskOrderStore } from '#tasks/order/taskOrderStore.ts';
import { getRankDir } from '#tasks/order/taskSort.ts';
import { Remembered } from './Remembered.ts';

/** Must give the same object until something changed; `memory` keeps what the reading puts together. */
export type ReadTasks<Value> = (memory: Remembered<Value>) => Value;

export class TaskView<Value> {
  /** Whatever can change a list of tasks. */
  readonly #sources: readonly Results<unknown>[];
  readonly #shown = new Remembered<Value>();
  readonly #memory = new Remembered<Value>();
  #subject: string | undefined;

  constructor(database: Database) {
    this.#sources = [Task, RecurringTask, RecurringTaskDateRecord, UserData].map((model) =>
      database.objects(model),
    );
  }

  /**
   * A reading function that is another one than last time counts as a change. `subject` names what it reads, such as the days:
   * a hidden screen that is about others by now must not get the lists of the old ones.
   */
  show(read: ReadTasks<Value>, isFocused: boolean, subject?: string): Value {
    if (!isFocused && this.#shown.last && subject === this.#subject) return this.#shown.last.value;
    this.#subject = subject;
    const sources = [read, getRankDir(), ...this.#sources.map((source) => source.current())];
    return this.#shown.get(sources, () => read(this.#memory));
  }

  /** Gives the function that ends it. */
  subscribe(listener: () => void): () => void {
    const ends = this.#sources.map((source) => source.subscribe(listener));
    ends.push(taskOrderStore.subscribe(listener));
    return () => ends.forEach((end) => end());
  }
}
