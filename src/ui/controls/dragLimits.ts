// Where a floating button may be dragged to, and where it comes to rest. Offsets count from its first place.
import type { Frame } from '#platform/screen/window/measureInWindow.ts';

export interface Offset {
  readonly x: number;
  readonly y: number;
}

export interface DragLimits {
  /** The first place, in the parent. */
  initFrame: Frame;
  /** Its width and height are the limits at the right and below, its y the one above. At the left the limit is 0. */
  safeFrame: Frame;
}

/** Layout pixels from the parent's left edge. */
const LEFT_COLUMN = 10;

const isAllowedX = ({ initFrame, safeFrame }: DragLimits, x: number) =>
  initFrame.x + x >= 0 && initFrame.x + x + initFrame.width <= safeFrame.width;

const isAllowedY = ({ initFrame, safeFrame }: DragLimits, y: number) =>
  initFrame.y + y >= safeFrame.y && initFrame.y + y + initFrame.height <= safeFrame.height;

/** Each axis by itself: a step beyond a limit is left out, and the button follows again as soon as it can. */
export const dragTo = (limits: DragLimits, current: Offset, wanted: Offset): Offset => ({
  x: isAllowedX(limits, wanted.x) ? wanted.x : current.x,
  y: isAllowedY(limits, wanted.y) ? wanted.y : current.y,
});

/** The column on the side where the button was let go: its first one, or the one at the left edge. */
export function restingX({ initFrame, safeFrame }: DragLimits, x: number): number {
  return initFrame.x + x > safeFrame.width / 2 ? 0 : LEFT_COLUMN - initFrame.x;
}

/** After the parent has changed its size: the same column, and a height at which the button can still be reached. */
export function offsetAfterResize(limits: DragLimits, before: DragLimits, { x, y }: Offset): Offset {
  const isInFirstColumn = x === 0 || restingX(before, x) === 0;
  return { x: isInFirstColumn ? 0 : LEFT_COLUMN - limits.initFrame.x, y: isAllowedY(limits, y) ? y : 0 };
}
