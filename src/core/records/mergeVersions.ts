// Two devices may change a record before they hear of each other. A record tells when each of its parts was last changed: of two
// versions everybody takes the later one of each part, whichever arrives first and however often.
import { type ChangeTimes, DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { FRAME, hasParts, isItemList, partOf } from '#core/schema/recordParts.ts';
import { hashedId } from './hashedId.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';

/** A record as the database, the server or the wire has it. */
interface Version {
  _id?: string;
  updatedAt?: Date | string | null;
  docStatus?: number | null;
  /** Missing in what comes from somebody who doesn't know of parts. */
  changeTimes?: ChangeTimes;
}

interface Merge {
  /** What of the arriving version goes over the stored one. */
  news: Record<string, unknown>;
  /** Something in the stored version is later. */
  isAhead: boolean;
}

export function mergeVersions(modelName: string, arriving: Version, stored: Version): Merge {
  const isHardDeletion = [arriving, stored].some(({ docStatus }) => docStatus === DOC_STATUS.HARD_DELETE);
  const isWhole = isHardDeletion || !arriving.changeTimes || !arriving.updatedAt;
  const [timeThere, timeHere] = [timesOf(arriving), timesOf(stored)];
  // Of equally old parts, that of the later record: what completes a record leaves the times alone.
  const isLaterHere = (part: string) =>
    (timeHere(part) - timeThere(part) || timeHere(FRAME) - timeThere(FRAME)) > 0;
  const parts = Object.keys({ ...stored.changeTimes, ...arriving.changeTimes });

  const isAhead = isWhole ? !beats(arriving, stored) : [FRAME, ...parts].some(isLaterHere);
  if (!isAhead) return { news: { changeTimes: {}, ...arriving }, isAhead };
  if (isWhole) return { news: {}, isAhead };

  const mergeItems = (list: string): Item[] => {
    const [here, there] = [itemsByKey(stored, list), itemsByKey(arriving, list)];
    const inOrder = isLaterHere(list) ? [here, there] : [there, here];
    const keys = new Set(inOrder.flatMap((items) => [...items.keys()]));
    return [...keys].flatMap((key) => (isLaterHere(key) ? here : there).get(key) ?? []);
  };
  const news = Object.entries(arriving).flatMap(([name, value]) => {
    if (isItemList(name)) return [[name, mergeItems(name)]];
    return isLaterHere(partOf(modelName, name)) ? [] : [[name, value]];
  });
  const changeTimes = parts.map((part) => [part, Math.max(timeHere(part), timeThere(part))]);
  return {
    news: { ...Object.fromEntries(news), changeTimes: Object.fromEntries(changeTimes) },
    isAhead,
  };
}

/** The change times of a record that was changed at `updatedAt`. Both versions are plain data; what `after` lacks has stayed. */
export function changeTimesAfter(
  modelName: string,
  before: Version,
  after: object,
  updatedAt: Date | string,
): ChangeTimes {
  if (!hasParts(modelName)) return {};
  const timeBefore = timesOf(before);
  const parts = ['whole', ...Object.keys(before.changeTimes ?? {})];
  const times: Record<string, number> = Object.fromEntries(parts.map((part) => [part, timeBefore(part)]));
  for (const [name, value] of Object.entries(after)) {
    if (deepEqual((before as Record<string, unknown>)[name], value)) continue;
    const part = partOf(modelName, name);
    if (part === FRAME) continue;
    const items = isItemList(name) ? changedItems(itemsOf(before, name), itemsOf(after, name)) : [];
    for (const changed of [part, ...items.map(keyOf)]) times[changed] = toTime(updatedAt);
  }
  return times;
}

/** A hard deletion beats everything, then the later version, and the arriving one of two that are equally old. */
function beats(arriving: Version, stored: Version): boolean {
  if (arriving.docStatus === DOC_STATUS.HARD_DELETE) return true;
  if (stored.docStatus === DOC_STATUS.HARD_DELETE) return false;
  if (!arriving.updatedAt || !stored.updatedAt) return true;
  return toTime(arriving.updatedAt) >= toTime(stored.updatedAt);
}

const toTime = (date: Date | string | null | undefined): number => new Date(date ?? 0).getTime();

/** No part is later than its record, whose time may have been set back. */
export function timesOf({ updatedAt, changeTimes = {} }: Version): (part: string) => number {
  const latest = toTime(updatedAt);
  return (part) =>
    part === FRAME ? latest : Math.min(changeTimes[part] ?? changeTimes.whole ?? latest, latest);
}

/** The address of a picture, or a check item. */
type Item = string | { subId: string };

/** Not the address itself: it stays behind when the picture is deleted, and would open it for everybody who joins later. */
const keyOf = (item: Item): string => (typeof item === 'string' ? hashedId(item) : item.subId);

const itemsOf = (version: object, list: string) =>
  ((version as Record<string, unknown>)[list] ?? []) as readonly Item[];

const itemsByKey = (version: object, list: string) =>
  new Map(itemsOf(version, list).map((item) => [keyOf(item), item]));

/** Those that only one of the lists has as they are. */
function changedItems(before: readonly Item[], after: readonly Item[]): Item[] {
  const missingIn = (list: readonly Item[]) => (item: Item) => !list.some((other) => deepEqual(item, other));
  return [...before.filter(missingIn(after)), ...after.filter(missingIn(before))];
}
