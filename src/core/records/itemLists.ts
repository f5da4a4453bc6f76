// Pictures and check items of a record are parts of it: one device may add one while another deletes or ticks one.
import type { ChangeTimes } from '#core/schema/bookkeeping.ts';
import { ITEM_LISTS } from '#core/schema/recordParts.ts';
import type { SubTask } from '#core/schema/SubTask.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { hashedId } from './hashedId.ts';
import { isGenerated, renameOf, tickOf } from './timesOf.ts';

/** The address of a picture, or a check item. */
type Item = string | Pick<SubTask, 'subId' | 'title' | 'status' | 'createdAt' | 'updatedAt'>;

/** Not the address itself: it stays behind when the picture is deleted, and would open it for everybody who joins later. */
const keyOf = (item: Item): string => (typeof item === 'string' ? hashedId(item) : item.subId);

const itemsOf = (version: object, list: string) =>
  ((version as Record<string, unknown>)[list] ?? []) as readonly Item[];

const itemsByKey = (version: object, list: string) =>
  new Map(itemsOf(version, list).map((item) => [keyOf(item), item]));

/** How two versions of a record compare. */
export interface Comparison {
  isLaterHere: (part: string) => boolean;
  lastChange: (part: string) => number;
}

/** The list of two versions, in the order of the later one. Whoever changed an item last says whether it is there. */
export function mergeItems(
  list: string,
  here: object,
  there: object,
  { isLaterHere, lastChange }: Comparison,
): Item[] {
  const [itemsHere, itemsThere] = [itemsByKey(here, list), itemsByKey(there, list)];
  const find = (key: string, part: string) => (isLaterHere(part) ? itemsHere : itemsThere).get(key);
  const inOrder = isLaterHere(list) ? [itemsHere, itemsThere] : [itemsThere, itemsHere];
  const keys = new Set(inOrder.flatMap((items) => [...items.keys()]));
  return [...keys].flatMap((key) => {
    const tick = tickOf(key);
    const present = find(key, lastChange(tick) > lastChange(key) ? tick : key);
    if (typeof present !== 'object') return present ?? [];
    const [named, ticked] = [key, tick].map((part) => (find(key, part) ?? present) as typeof present);
    const { subId, title, createdAt, updatedAt } = named!;
    return { subId, title, status: ticked!.status, createdAt, updatedAt };
  });
}

const isOpen = (item: Item): boolean => typeof item === 'object' && item.status !== TaskStatus.Finished;

/**
 * Whoever finished the task had ticked all its check items, and didn't know of one that somebody else has added or opened again. An item
 * that only follows a series opens nothing.
 */
export function isReopened(finisher: object, merged: object, { lastChange }: Comparison): boolean {
  const isNews = (item: Item) => isOpen(item) && !isGenerated(lastChange(tickOf(keyOf(item))));
  return (
    (finisher as { status?: number }).status === TaskStatus.Finished &&
    !itemsOf(finisher, 'subTasks').some(isOpen) &&
    itemsOf(merged, 'subTasks').some(isNews)
  );
}

/** Whether a task has check items, and none that is open. */
export function isTicked(version: object): boolean {
  const items = itemsOf(version, 'subTasks');
  return items.length > 0 && !items.some(isOpen);
}

/** Enters into the change times which items of a list differ, as changed now. */
export function stampItems(
  times: Record<string, number>,
  list: string,
  before: object,
  after: object,
  now: number,
): void {
  const [old, present] = [itemsByKey(before, list), itemsByKey(after, list)];
  for (const key of new Set([...old.keys(), ...present.keys()])) {
    const [was, is] = [old.get(key), present.get(key)];
    if (deepEqual(was, is)) continue;
    const tick = tickOf(key);
    if (typeof was !== 'object' || typeof is !== 'object') {
      delete times[tick];
      delete times[renameOf(key)];
      times[key] = now;
      continue;
    }
    const [isTicked, isRenamed] = [was.status !== is.status, was.title !== is.title];
    // Who renames an item has not ticked it.
    if (isRenamed) times[tick] ??= times[key] ?? times.whole ?? now;
    if (isTicked) times[tick] = now;
    if (isRenamed) times[key] = times[renameOf(key)] = now;
  }
}

const ITEM_PART = /^([\da-f]{24})(?: |$)/;
const YEAR = 365 * 86_400_000;

/**
 * Without the times of items that had been gone for a year when the record was changed: a shopping list would keep those of all that was
 * ever on it. `after` may lack what has stayed as it was `before`.
 */
export function withoutOldItems(
  changeTimes: ChangeTimes,
  before: object,
  after: object,
  updatedAt: number,
): ChangeTimes {
  // What a day has taken over from its series lies before all time, and says nothing of its age.
  const isOld = ([part, time]: [string, number]) =>
    !isGenerated(time) && time < updatedAt - YEAR && ITEM_PART.test(part);
  const entries = Object.entries(changeTimes);
  if (!entries.some(isOld)) return changeTimes;
  const present = new Set(
    ITEM_LISTS.flatMap((list) => itemsOf(list in after ? after : before, list).map(keyOf)),
  );
  return Object.fromEntries(
    entries.filter((entry) => !isOld(entry) || present.has(ITEM_PART.exec(entry[0])![1]!)),
  );
}
