// The heights of a sheet as callers name them, turned into those that sheets rest at.
import type { Detent } from '#platform/screen/layers/SheetMotion.ts';

/** "auto", a percentage of the window's height such as "50%", or pixels. */
export type SnapPoint = string | number;

const MOST_STOPS = 3;
const FALLBACK = 0.5;
const LOWEST = 0.01;

export function snapPointsToDetents(
  points: readonly SnapPoint[] | undefined,
  windowHeight: number,
): Detent[] {
  if (!points?.length) return [FALLBACK];
  return points.slice(0, MOST_STOPS).map((point) => {
    if (point === 'auto') return point;
    const text = String(point).trim();
    const fraction = Number.parseFloat(text) / (text.endsWith('%') ? 100 : windowHeight);
    return Number.isFinite(fraction) ? Math.min(1, Math.max(LOWEST, fraction)) : FALLBACK;
  });
}
