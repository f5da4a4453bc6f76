// The days that the home views mark with a diary.
import { useObserved } from '#core/screen/useObserved.ts';
import { useWrittenDays } from '#diary/useWrittenDays.ts';
import { useStores } from '#services/useStores.ts';

const NONE: ReadonlySet<string> = new Set();

/** "YYYY-MM-DD" each. None for a user who doesn't want the diary among the tasks. */
export function useDiaryDays(): ReadonlySet<string> {
  const { featureConfigStore } = useStores();
  const isWanted = useObserved(() => featureConfigStore.showDiaryCardInTaskList);
  const days = useWrittenDays();
  return isWanted ? days : NONE;
}
