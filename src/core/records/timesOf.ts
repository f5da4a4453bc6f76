// When the parts of a record were last changed.
import type { ChangeTimes, MadeFrom } from '#core/schema/bookkeeping.ts';
import { FRAME } from '#core/schema/recordParts.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';

/** A record as the database, the server or the wire has it. */
export interface Version {
  _id?: string;
  updatedAt?: Date | string | null;
  docStatus?: number | null;
  /** Missing in what comes from somebody who doesn't know of parts. */
  changeTimes?: ChangeTimes;
  madeFrom?: MadeFrom;
}

export const toTime = (date: Date | string | null | undefined): number => new Date(date ?? 0).getTime();

/** Epoch milliseconds. No user has changed anything before. */
export const FIRST_EDIT = Date.UTC(2000, 0);

/** What a series generates counts as changed before all time: unfolding never beats an edit made elsewhere. */
export const generatedStamps = ({ createdAt }: RecurringTask) => ({ createdAt, updatedAt: new Date(0) });

/** Whether a part is as a series has generated it: no user has touched it since. */
export const isGenerated = (time: number): boolean => time < FIRST_EDIT;

/** For what no user does: beats the version that it was made on, and nothing that a user does to the same part elsewhere. */
export const quietlyAfter = (time: number): number => time + 1;

/** The part of a check item that says whether it is done. As long as nobody has ticked it, it is as old as the item. */
export const tickOf = (item: string) => `${item} status`;
/** When a version that tells the two apart has last renamed the item. */
export const renameOf = (item: string) => `${item} title`;
const itemOf = (part: string) => part.split(' ')[0]!;

/** No part is later than its record, whose time may have been set back. */
export function timesOf({ updatedAt, changeTimes = {} }: Version): (part: string) => number {
  const latest = toTime(updatedAt);
  // A part may be called "constructor": whoever sends a record names them.
  const ownTime = (part: string) => (Object.hasOwn(changeTimes, part) ? changeTimes[part] : undefined);
  const timeOf = (part: string) => {
    const [own, item] = [ownTime(part), ownTime(itemOf(part))];
    // Earlier versions tick an item by changing it as a whole.
    const isPassed =
      part === tickOf(itemOf(part)) && item! > own! && ownTime(renameOf(itemOf(part))) !== item;
    return (isPassed ? item : own) ?? item ?? ownTime('whole');
  };
  return (part) => (part === FRAME ? latest : Math.min(timeOf(part) ?? latest, latest));
}
