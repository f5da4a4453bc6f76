// When the parts of a record were last changed.
import type { ChangeTimes, MadeFrom } from '#core/schema/bookkeeping.ts';
import { FRAME } from '#core/schema/recordParts.ts';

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
