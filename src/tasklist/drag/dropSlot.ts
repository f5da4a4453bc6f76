// Where a dragged row lands in its list as it is by then.
import type { DragPosition } from './DragPosition.ts';

export interface Drop {
  readonly from: number;
  readonly to: number;
}

/** The same drop in the list as it is now: a sync may have changed it during the drag. null when one of the two rows is gone. */
export function findDropIn(
  latest: readonly DragPosition[],
  shown: readonly DragPosition[],
  { from, to }: Drop,
): Drop | null {
  const placeOf = (index: number) => latest.findIndex(({ key }) => key === shown[index]!.key);
  const fromNow = placeOf(from);
  const target = placeOf(to);
  if (fromNow < 0 || target < 0) return null;
  // Downwards the task lands below the target, upwards above it, on whichever side it stands now.
  if (to > from) return { from: fromNow, to: target > fromNow ? target : target + 1 };
  return { from: fromNow, to: target < fromNow ? target : target - 1 };
}
