// The days on which the user has written in the diary.
import type { Diary } from '#core/schema/Diary.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';
import { dayOf, diariesOf } from './diaryEntries.ts';
import { isWritten, useWaitingDiaries } from './useWaitingDiaries.ts';

/** "YYYY-MM-DD" each. The same object while they stay the same. */
export const useWrittenDays = (): ReadonlySet<string> =>
  findWrittenDays(useResults(diariesOf(useDatabase(), useUser())), useWaitingDiaries());

/** Every day of a week or month asks, after every pause of somebody who writes: one search answers them all. */
let latest: { diaries?: Results<Diary>; waiting: string; days: ReadonlySet<string> } = {
  waiting: '',
  days: new Set(),
};

function findWrittenDays(diaries: Results<Diary>, waiting: string): ReadonlySet<string> {
  if (diaries !== latest.diaries || waiting !== latest.waiting) {
    const days = new Set(diaries.items.filter((diary) => isWritten(diary, waiting)).map(dayOf));
    const isSame = days.symmetricDifference(latest.days).size === 0;
    latest = { diaries, waiting, days: isSame ? latest.days : days };
  }
  return latest.days;
}
