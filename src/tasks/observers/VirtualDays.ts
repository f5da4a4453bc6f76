// The occurrences that a set of rules adds to each day, kept until a rule, a master task or the marks of that day change.
import { activeObjects } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import type { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import {
  queryDateRecordsInRange,
  readOccurrences,
  type VirtualTask,
} from '#tasks/recurring/virtualOccurrences.ts';
import { DayMemory, getZoneClocks } from './DayMemory.ts';
import { isSameList, Remembered } from './Remembered.ts';

interface VirtualDay {
  readonly day: string;
  readonly marks: Results<RecurringTaskDateRecord>;
  /** What the tasks were worked out from. */
  sources: readonly unknown[];
  tasks: readonly VirtualTask[];
}

export class VirtualDays {
  readonly #rules: Results<RecurringTask>;
  /** All there are: whether a rule is among ours can be seen from it and its master alone, which spares looking again. */
  readonly #allRules = activeObjects(currentOwner().realm, RecurringTask);
  readonly #masters = activeObjects(currentOwner().realm, Task).filtered('status == 9');
  readonly #occurrences = new Remembered<ReturnType<typeof readOccurrences>>();
  readonly #days = new DayMemory<VirtualDay>((day) => ({
    day,
    marks: queryDateRecordsInRange(day, day),
    sources: [],
    tasks: [],
  }));

  constructor(rules: Results<RecurringTask>) {
    this.#rules = rules;
  }

  /** One list for each of the ascending days, the same object until it changes. */
  on(days: readonly string[]): readonly (readonly VirtualTask[])[] {
    const common = [this.#allRules.current(), this.#masters.current(), getZoneClocks()];
    const occurrencesOn = this.#occurrences.get(common, () => readOccurrences(this.#rules));
    const shown = this.#days.get(days);
    const outdated = shown.filter(
      ({ sources, marks }) => !isSameList([occurrencesOn, marks.current()], sources),
    );
    const lists = occurrencesOn(outdated.map(({ day }) => day));
    outdated.forEach((shownDay, i) => {
      shownDay.tasks = lists[i]!;
      shownDay.sources = [occurrencesOn, shownDay.marks.current()];
    });
    return shown.map(({ tasks }) => tasks);
  }
}
