// The days on which the user has written in the diary.
import { useMemo } from 'react';
import { hasDiaryContent } from '#core/records/journalDocs.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Diary } from '#core/schema/Diary.ts';
import { useObserved } from '#core/screen/useObserved.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { useStores, useUser } from '#shell/services/useStores.ts';

const NONE: ReadonlySet<string> = new Set();

/** "YYYY-MM-DD" each. None for a user who doesn't want the diary among the tasks. */
export function useDiaryDays(): ReadonlySet<string> {
  const { featureConfigStore } = useStores();
  const isWanted = useObserved(() => featureConfigStore.showDiaryCardInTaskList);
  const diaries = useResults(activeObjects(useDatabase(), Diary).filtered('createdBy == $0', useUser()));
  // A day may have several entries: two devices without a network each make one.
  const days = useMemo(
    () => new Set(diaries.items.filter(hasDiaryContent).map(({ dateString }) => dateString)),
    [diaries],
  );
  return isWanted ? days : NONE;
}
