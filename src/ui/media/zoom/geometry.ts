// Where a picture lies in a frame, in numbers. Lengths are layout pixels where nothing else is said.
import type { Size } from '#platform/screen/window/viewport.ts';

export interface Rect extends Size {
  readonly x: number;
  readonly y: number;
}

/** The picture's centre as seen from the frame's. */
export interface Offset {
  readonly x: number;
  readonly y: number;
}

/** Of the zoom that stays when the fingers are gone. Pictures much longer than their frame may grow further. */
export const MIN_SCALE = 1;
export const MAX_SCALE = 4;

/** How far a picture follows a finger beyond its bounds. */
const TRANSLATE_GIVE = 0.55;
/** How hard the zoom becomes beyond its limits: far harder when the picture gets too small for the frame. */
const SHRINK_RESISTANCE = 10;
const GROWTH_RESISTANCE = 4;

export const clampNum = (value: number, min: number, max: number): number =>
  Math.min(max, Math.max(min, value));

/** The largest frame of that shape that fits. */
export function fitFrame(area: Size, aspectRatio: number): Size {
  const height = area.width / aspectRatio;
  if (height <= area.height) return { width: area.width, height };
  return { width: area.height * aspectRatio, height: area.height };
}

/** The size at which a picture fills all of the frame; what stands out at two sides lies beyond it. */
export function coverFrame(picture: Size, frame: Size): Size {
  const scale = Math.max(frame.width / picture.width, frame.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** The size at which all of a picture shows in the box. */
export function resizeImage(picture: Size, box: Size): Size {
  const scale = Math.min(box.width / picture.width, box.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** As far as the picture may be moved either way without an edge coming into the frame. */
export const getLimits = (shown: Size, frame: Size, scale: number): Offset => ({
  x: Math.max(0, (shown.width * scale - frame.width) / 2),
  y: Math.max(0, (shown.height * scale - frame.height) / 2),
});

/** A picture that can't move along an axis doesn't give either. */
export function rubberBandTranslate(value: number, limit: number): number {
  if (limit <= 0) return 0;
  const overshoot = Math.abs(value) - limit;
  if (overshoot <= 0) return value;
  const give = TRANSLATE_GIVE * limit;
  return Math.sign(value) * (limit + give * Math.log(1 + overshoot / give));
}

export function rubberBandScale(value: number, min: number, max: number): number {
  if (value < min) return min - Math.log(1 + SHRINK_RESISTANCE * (min - value)) / SHRINK_RESISTANCE;
  if (value > max) return max + Math.log(1 + GROWTH_RESISTANCE * (value - max)) / GROWTH_RESISTANCE;
  return value;
}

/** The part of a covering picture that shows in the frame, in the picture's own pixels and with their fractions. */
export function getSourceRect(picture: Size, frame: Size, { x, y, scale }: Offset & { scale: number }): Rect {
  const shown = coverFrame(picture, frame);
  const perPixel = (shown.width / picture.width) * scale;
  const width = Math.min(frame.width / perPixel, picture.width);
  const height = Math.min(frame.height / perPixel, picture.height);
  return {
    x: clampNum((picture.width - width) / 2 - x / perPixel, 0, picture.width - width),
    y: clampNum((picture.height - height) / 2 - y / perPixel, 0, picture.height - height),
    width,
    height,
  };
}
