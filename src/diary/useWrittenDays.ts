// The days on which the user has written in the diary.
import { useMemo } from 'react';
import { hasDiaryContent } from '#core/records/journalDocs.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#shell/services/useStores.ts';
import { dayOf, diariesOf } from './diaryEntries.ts';

/** "YYYY-MM-DD" each. */
export function useWrittenDays(): ReadonlySet<string> {
  const diaries = useResults(diariesOf(useDatabase(), useUser()));
  return useMemo(() => new Set(diaries.items.filter(hasDiaryContent).map(dayOf)), [diaries]);
}
