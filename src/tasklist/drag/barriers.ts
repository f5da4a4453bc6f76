// Several lists that share one drag: which of them the dragged row is over, and the rows of each.
import type { DragPosition } from './DragPosition.ts';

export interface Frame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** A point on the edge is outside. */
export const cellInBarrier = (centerX: number, centerY: number, { x, y, width, height }: Frame): boolean =>
  centerX > x && centerX < x + width && centerY > y && centerY < y + height;

/** The first frame that holds the point; -1 without one. */
export const findBarrierIndex = (centerX: number, centerY: number, barriers: readonly Frame[]): number =>
  barriers.findIndex((frame) => cellInBarrier(centerX, centerY, frame));

/** Keeps the rows of one list in the map, and gives a copy of it. */
export function mergePositions(
  positionsWeek: Record<number, readonly DragPosition[]>,
  positions: readonly DragPosition[],
  barrierIndex: number,
): Record<number, readonly DragPosition[]> {
  positionsWeek[barrierIndex] = positions;
  return { ...positionsWeek };
}
