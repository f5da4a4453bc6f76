// Several lists that share one drag: which of them the dragged row is over, and the rows of each.
import type { Frame } from '#platform/screen/window/measureInWindow.ts';
import type { DragPosition } from './DragPosition.ts';

/** A point on the edge is outside. */
const cellInBarrier = (centerX: number, centerY: number, { x, y, width, height }: Frame): boolean =>
  centerX > x && centerX < x + width && centerY > y && centerY < y + height;

/** The first frame that holds the point; -1 without one. */
export const findBarrierIndex = (centerX: number, centerY: number, barriers: readonly Frame[]): number =>
  barriers.findIndex((frame) => cellInBarrier(centerX, centerY, frame));

/** Keeps the rows of one list under its index. Gives a copy of all, by which a change can be told. */
export function mergePositions(
  positionsWeek: Record<number, readonly DragPosition[]>,
  positions: readonly DragPosition[],
  barrierIndex: number,
): Record<number, readonly DragPosition[]> {
  positionsWeek[barrierIndex] = positions;
  return { ...positionsWeek };
}
