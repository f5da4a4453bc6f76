// Where a dragged row lands, and how its list is put in order then.
import { getCenterY, type DragPosition } from './DragPosition.ts';

type DropSlot = { isSuccess: true; data: { index: number; top: number } } | { isSuccess: false; data: null };

const NO_SLOT: DropSlot = { isSuccess: false, data: null };

/**
 * `positions` with the tops that the screen shows, rows that stepped aside included; `positionY` is the centre of the
 * dragged row, `item` the row as it stood before. Not successful when it lands where it came from.
 */
export function findIndexFromPositionY(
  positions: readonly DragPosition[],
  positionY: number,
  item: DragPosition,
): DropSlot {
  const above = positions.findLastIndex(
    (position) => position.key !== item.key && !position.isIgnore && getCenterY(position) < positionY,
  );
  // Ignored rows never step aside, so nothing lands between them.
  const index =
    above < item.index ? positions.findIndex(({ isIgnore }, place) => place > above && !isIgnore) : above;
  const target = positions[index];
  if (index === item.index || !target) return NO_SLOT;
  const top =
    index < item.index
      ? target.top - target.marginTop - item.height
      : target.top + target.height + item.marginTop;
  return { isSuccess: true, data: { index, top } };
}

/** A new list in the order of the tops. */
export const updatePositionList = <Position extends DragPosition>(
  positions: readonly Position[],
): Position[] =>
  positions.toSorted((a, b) => a.top - b.top).map((position, index) => ({ ...position, index }));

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
