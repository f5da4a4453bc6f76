// The surroundings of a simulated user: a database with some lists, a clock, a notification service, and chance.
import { vi } from 'vitest';
import { formatDateToYMD, moveDays, toDate } from '#core/dates/day.ts';
import { activeObjects, createModel, queryModel } from '#core/records/recordLayer.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { ListMember } from '#core/schema/ListMember.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { Task } from '#core/schema/Task.ts';
import { SUB_LIST } from '#core/schema/TaskCategory.ts';
import { UserData } from '#core/schema/UserData.ts';
import { dayShiftOf, generatedDay } from '#core/series/generatedDay.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import type { MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { MemoryNotifications } from '#platform/device/memory/memoryNotifications.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import type { DayList, ShownTask } from '#tasks/observers/DayLists.ts';
import { shownDays } from '#tasks/observers/findDayLists.ts';
import { generatedDayOf } from '#tasks/recurring/recurringEngine.ts';
import type { VirtualTask } from '#tasks/recurring/virtualOccurrences.ts';
import { runWrite } from '#tasks/runWrite.ts';
import type { MoveTarget } from '#tasks/service/move.ts';
import { fillRingingDevice } from '#tasks/testing/ringing.ts';

const MILLISECONDS_PER_HOUR = 3_600_000;

export class Life {
  readonly realm: TestRealm['realm'];
  readonly user: TestRealm['user'];
  /** The inbox, an own and a shared list with a sub-list each, and a sub-list whose list is gone. */
  readonly places: readonly MoveTarget[];
  /** Of the device. */
  readonly notifications: MemoryNotifications;
  /** The tasks whose notifications were set or cancelled since the list was emptied. */
  notified: string[] = [];
  /** Days that the user took out of a series: "<rule id> <day>". */
  readonly removedDays = new Set<string>();
  /** The tasks that stood there. On the other device one may have begun a series meanwhile. */
  readonly removedTasks = new Set<string>();
  /** Whether masters are edited, and series ended or deleted. */
  changesWholeSeries = true;
  #state: number;

  private constructor(seed: number, { realm, user }: TestRealm, { notifications }: MemoryDevice) {
    this.#state = seed;
    this.realm = realm;
    this.user = user;
    this.places = runWrite(addLists);
    this.notifications = notifications;
    const [schedule, cancel] = [
      notifications.schedule.bind(notifications),
      notifications.cancel.bind(notifications),
    ];
    notifications.schedule = (notification) => {
      this.notified.push(notification.id);
      return schedule(notification);
    };
    notifications.cancel = (id) => {
      this.notified.push(id);
      return cancel(id);
    };
  }

  static async begin(seed: number): Promise<Life> {
    return new Life(seed, await openTestRealm(), await fillRingingDevice());
  }

  /** A whole number below the limit; the same ones for the same seed. */
  below(limit: number): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) % limit;
  }

  happens(percent: number): boolean {
    return this.below(100) < percent;
  }

  pick<T>(from: readonly [T, ...T[]]): T;
  pick<T>(from: readonly T[]): T | undefined;
  pick<T>(from: readonly T[]): T | undefined {
    return from[this.below(from.length)];
  }

  /** "YYYY-MM-DD", at most so many days away. */
  dayWithin(reach: number): string {
    return formatDateToYMD(moveDays(new Date(), this.below(2 * reach + 1) - reach));
  }

  passHours(most: number): void {
    vi.setSystemTime(Date.now() + this.below(most) * MILLISECONDS_PER_HOUR);
  }

  get tasks(): readonly Task[] {
    return activeObjects(this.realm, Task).items;
  }

  get rules(): readonly RecurringTask[] {
    return activeObjects(this.realm, RecurringTask).items;
  }

  /** What the day views show. */
  daysShown(days: readonly string[]): readonly DayList[] {
    return shownDays(days, { task_result: activeObjects(this.realm, Task) });
  }

  shownAround(before: number, after: number): ShownTask[] {
    return this.daysShown(daysAround(before, after)).flatMap(({ tasks }) => tasks);
  }
}

/** The rule, and the day that the occurrence was generated for. */
export function occurrenceOf(task: Task | VirtualTask): string {
  const rule = 'isVirtual' in task && queryModel(RecurringTask, task.recurringTaskId!);
  const day = rule ? generatedDay(toDate(task.time!), dayShiftOf(rule)) : generatedDayOf(task as Task);
  return `${task.recurringTaskId} ${day}`;
}

export const daysAround = (before: number, after: number): string[] =>
  Array.from({ length: before + 1 + after }, (_, i) => formatDateToYMD(moveDays(new Date(), i - before)));

function addLists(): MoveTarget[] {
  const [own, shared, gone] = [addList(), addList(), newObjectId()];
  for (const status of [0, 2]) {
    createModel(ListMember, { _id: newObjectId(), userid: newObjectId(), categoryId: shared, status });
  }
  currentOwner().realm.create(UserData, { _id: newObjectId(), openListIds: [own, shared] });
  return [
    { listId: null },
    ...[own, shared].flatMap((listId) => [{ listId }, { listId, subListId: addList(listId) }]),
    { listId: gone, subListId: addList(gone) },
  ];
}

const addList = (mainListId?: string) =>
  createEasyTaskListDoc({
    _id: newObjectId(),
    title: '清单',
    ...(mainListId && { type: SUB_LIST, mainListId }),
  })._id;
