// Which entry belongs to which day of the diary.
import { dayText } from '#core/dates/taskDay.ts';
import { hasDiaryContent } from '#core/records/hasDiaryContent.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Diary } from '#core/schema/Diary.ts';
import type { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Results } from '#platform/objectdb/Results.ts';

/** Those without text and pictures too. */
export const diariesOf = (database: Database, user: User): Results<Diary> =>
  activeObjects(database, Diary).filtered('createdBy == $0', user);

/** "YYYY-MM-DD". The instant beside the day text lies in the day before once the user has travelled west. */
export const dayOf = ({ date, dateString }: Diary): string => dayText(date, dateString)!;

/**
 * A day may have several entries: two devices without a network each make one. All devices choose the same: one with content
 * before one without, then the oldest.
 */
export function findDayEntry(diaries: Iterable<Diary>, day: string): Diary | null {
  let found: Diary | null = null;
  for (const diary of diaries) {
    if (dayOf(diary) === day && (!found || comesBefore(diary, found))) found = diary;
  }
  return found;
}

function comesBefore(a: Diary, b: Diary): boolean {
  if (hasDiaryContent(a) !== hasDiaryContent(b)) return hasDiaryContent(a);
  const difference = (a.createdAt?.getTime() ?? 0) - (b.createdAt?.getTime() ?? 0);
  return difference === 0 ? a._id < b._id : difference < 0;
}
