// Where a pop-up menu stands. It grows away from the edge that is given, so that nobody has to know its size.
import { VKFloatingViewPosition } from '#core/constants.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import type { FloatingRequest } from './floatingManager.ts';

/** Distances from the edges of the window, in layout pixels. */
export type Placement = Partial<Record<'left' | 'right' | 'top' | 'bottom', number>>;

const { LEFT_TOP, LEFT_BOTTOM, RIGHT_TOP, RIGHT_BOTTOM, TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT } =
  VKFloatingViewPosition;

export function placeFloatingView(request: FloatingRequest, window: Size): Placement {
  const { from, offsetX = 0, offsetY = 0 } = request;
  const start = from.x + offsetX;
  const end = start + from.width;
  const upper = from.y + offsetY;
  const lower = upper + from.height;
  const toRight = (edge: number) => ({ right: window.width - edge });
  const toBottom = (edge: number) => ({ bottom: window.height - edge });
  const placements: Record<VKFloatingViewPosition, Placement> = {
    [LEFT_TOP]: { ...toRight(start), top: upper },
    [LEFT_BOTTOM]: { ...toRight(start), ...toBottom(lower) },
    [RIGHT_TOP]: { left: end, top: upper },
    [RIGHT_BOTTOM]: { left: end, ...toBottom(lower) },
    [TOP_LEFT]: { left: start, ...toBottom(upper) },
    [TOP_RIGHT]: { ...toRight(end), ...toBottom(upper) },
    [BOTTOM_LEFT]: { left: start, top: lower },
    [BOTTOM_RIGHT]: { ...toRight(end), top: lower },
  };
  return placements[request.position];
}
