// The copy of a picture that a device keeps: sharp in a phone's window, and small enough for hundreds of them.
import type { Size } from '#platform/screen/window/viewport.ts';

export const KEPT_COPY = { quality: 0.8, longestSide: 1600 };

/** What is left of a picture whose sides may not be longer, or that may not have more pixels. Never larger. */
export function shrink({ width, height }: Size, longestSide: number, mostPixels = Infinity): Size {
  const scale = Math.min(1, longestSide / Math.max(width, height), Math.sqrt(mostPixels / (width * height)));
  return { width: Math.ceil(width * scale), height: Math.ceil(height * scale) };
}
