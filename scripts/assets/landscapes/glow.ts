// The light around a lamp in the night, as a shape of an SVG.
import { type Color, toHex } from './colors.ts';

/** Fast at first, then slowly, so that nobody sees where it ends. */
export function glow(
  id: string,
  x: number,
  y: number,
  radius: number,
  color: Color,
  strength: number,
): string {
  const stops = [0, 0.06, 0.14, 0.26, 0.42, 0.62, 0.8, 1]
    .map(
      (at) =>
        `<stop offset="${at}" stop-opacity="${(strength * (1 - at) ** 2.8).toFixed(4)}" stop-color="${toHex(color)}"/>`,
    )
    .join('');
  return `<radialGradient id="${id}">${stops}</radialGradient><circle cx="${x}" cy="${y}" r="${radius}" fill="url(#${id})"/>`;
}
