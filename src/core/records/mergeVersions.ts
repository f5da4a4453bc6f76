// Two devices may change a record before they hear of each other. A record tells when each of its parts was last changed: of two
// versions everybody takes the later one of each part, whichever arrives first and however often. Of a long text both count.
import { type ChangeTimes, DOC_STATUS } from '#core/schema/bookkeeping.ts';
import { FRAME, hasParts, isItemList, longTextOf, partOf } from '#core/schema/recordParts.ts';
import { Task, TaskStatus } from '#core/schema/Task.ts';
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import {
  type Comparison,
  isReopened,
  isTicked,
  mergeItems,
  stampItems,
  withoutOldItems,
} from './itemLists.ts';
import { joinTexts, madeFromBoth } from './textVersions.ts';
import { timesOf, toTime, type Version } from './timesOf.ts';

interface Merge {
  /** What of the arriving version goes over the stored one. */
  news: Record<string, unknown>;
  /** Something in the stored version is later. */
  isAhead: boolean;
}

export function mergeVersions(modelName: string, arriving: Version, stored: Version): Merge {
  const isHardDeletion = [arriving, stored].some(({ docStatus }) => docStatus === DOC_STATUS.HARD_DELETE);
  const isWhole = isHardDeletion || !arriving.changeTimes || !arriving.updatedAt;
  const parts = Object.keys({ ...stored.changeTimes, ...arriving.changeTimes });
  const comparison = compare(arriving, stored);
  const { isLaterHere, lastChange } = comparison;

  const joined = isWhole ? null : joinTexts(modelName, arriving, stored);

  const isAhead = isWhole
    ? !beats(arriving, stored)
    : Boolean(joined?.isNew) || [FRAME, ...parts].some(isLaterHere);
  if (!isAhead) return { news: { changeTimes: {}, ...arriving }, isAhead };
  if (isWhole) return { news: {}, isAhead };

  const [finisher, other] = isLaterHere('status') ? [stored, arriving] : [arriving, stored];
  // Who has moved the task didn't know that it was done by then: it stays on the day on which it was.
  const isOnItsDay = modelName === Task.modelName && isDone(finisher) && !isDone(other);
  const isFromHere = (part: string) =>
    isOnItsDay && DAY_PARTS.includes(part) ? finisher === stored : isLaterHere(part);

  const news: Record<string, unknown> = {};
  for (const [name, value] of Object.entries(arriving)) {
    if (isItemList(name)) news[name] = mergeItems(name, stored, arriving, comparison);
    else if (!isFromHere(partOf(modelName, name))) news[name] = value;
  }
  if (isReopened(finisher, news, comparison)) news.status = TaskStatus.Normal;
  // With its last open item a task is done, also when it takes two to tick them all. One that stood open with all ticked stays so.
  const isLeftOpen = (version: Version) => isToDo(version) && isTicked(version);
  const isFinished = isToDo(finisher) && isTicked(news) && ![arriving, stored].some(isLeftOpen);
  // A text that a later one has replaced didn't go into it.
  const isReplaced = !joined && isFromHere(longTextOf(modelName) ?? FRAME);
  news.madeFrom = isReplaced ? stored.madeFrom : madeFromBoth(modelName, arriving, stored);

  // What neither has as it is now is later than both: so it reaches everybody.
  const isNew = (part: string) => isFromHere(part) !== isLaterHere(part);
  const changeTimes = Object.fromEntries(parts.map((part) => [part, lastChange(part) + Number(isNew(part))]));
  if (joined) {
    news[joined.name] = joined.text;
    changeTimes[joined.name] = joined.time;
  }
  if (isFinished) {
    const time = Math.max(lastChange('status'), lastChange('subTasks')) + 1;
    Object.assign(news, { status: TaskStatus.Finished, finishedAt: new Date(time).toISOString() });
    changeTimes.status = time;
  }
  const latest = Math.max(lastChange(FRAME), ...Object.values(changeTimes));
  if (latest > lastChange(FRAME)) news.updatedAt = new Date(latest).toISOString();
  news.changeTimes = withoutOldItems(changeTimes, stored, news, latest);
  return { news, isAhead };
}

/** Of a task: its date, and its place in the day. */
const DAY_PARTS = [partOf(Task.modelName, 'time'), partOf(Task.modelName, 'sortTime')];

const statusOf = (version: object): number =>
  (version as { status?: number | null }).status ?? TaskStatus.Normal;
/** Neither done nor the master of a series, which must stay one. */
const isToDo = (version: object): boolean => statusOf(version) === TaskStatus.Normal;
const isDone = (version: object): boolean => DONE.includes(statusOf(version));
const DONE: readonly number[] = [TaskStatus.Finished, TaskStatus.Abandoned];

function compare(there: Version, here: Version): Comparison {
  const [timeThere, timeHere] = [timesOf(there), timesOf(here)];
  return {
    // Of equally old parts, that of the later record: what completes a record leaves the times alone.
    isLaterHere: (part) => (timeHere(part) - timeThere(part) || timeHere(FRAME) - timeThere(FRAME)) > 0,
    lastChange: (part) => Math.max(timeHere(part), timeThere(part)),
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
  const [timeBefore, now] = [timesOf(before), toTime(updatedAt)];
  const parts = ['whole', ...Object.keys(before.changeTimes ?? {})];
  const times: Record<string, number> = Object.fromEntries(parts.map((part) => [part, timeBefore(part)]));
  for (const [name, value] of Object.entries(after)) {
    if (deepEqual((before as Record<string, unknown>)[name], value)) continue;
    const part = partOf(modelName, name);
    if (part === FRAME) continue;
    times[part] = now;
    if (isItemList(name)) stampItems(times, name, before, after, now);
  }
  return withoutOldItems(times, before, after, now);
}

/** A hard deletion beats everything, then the later version, and the arriving one of two that are equally old. */
function beats(arriving: Version, stored: Version): boolean {
  if (arriving.docStatus === DOC_STATUS.HARD_DELETE) return true;
  if (stored.docStatus === DOC_STATUS.HARD_DELETE) return false;
  if (!arriving.updatedAt || !stored.updatedAt) return true;
  return toTime(arriving.updatedAt) >= toTime(stored.updatedAt);
}
