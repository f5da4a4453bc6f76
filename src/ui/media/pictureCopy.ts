// The copy of a picture that a device keeps: sharp in a phone's window, and small enough for hundreds of them.
import type { Size } from '#platform/screen/window/viewport.ts';

export const KEPT_COPY = { quality: 0.8, mostPixels: 1600 * 1200 };

/** Pixels. Some browsers can't draw on a longer canvas. */
const LONGEST_CANVAS = 32_000;

/**
 * What is left of a picture that may not have more pixels. Never larger. With a limit for each side, nobody could read a long screenshot
 * any more.
 */
export function shrink({ width, height }: Size, mostPixels: number): Size {
  const scale = Math.min(
    1,
    Math.sqrt(mostPixels / (width * height)),
    LONGEST_CANVAS / Math.max(width, height),
  );
  return { width: Math.ceil(width * scale), height: Math.ceil(height * scale) };
}
