// Clouds and mist between and above the hills of a terrain: each ray of sight gathers what it passes through.
import { clamp, type Ramp, smooth } from './colors.ts';
import { noise3 } from './noise.ts';
import type { Painting } from './Painting.ts';
import type { Terrain, View } from './Terrain.ts';

interface Mist {
  /** Up to where it can reach, in the terrain's measure. */
  top: number;
  bottom: number;
  /** The height of its surface at a place on the ground. */
  level: (x: number, z: number) => number;
  /** How deep the surface is torn, and how large the shreds are. */
  torn: number;
  shreds: number;
  /** What it hides within one step of the terrain's measure, 0 to 1. */
  thickness: number;
  /** From near to far. */
  shade: Ramp;
  lit: Ramp;
  /** Where the colours have become those of the horizon. */
  horizonAt: number;
}

function shredsAt(x: number, y: number, z: number, size: number): number {
  let [sum, strength] = [0, 1];
  let [px, py, pz] = [x / size, y / (size * 0.75), z / size];
  for (let octave = 0; octave < 4; octave++) {
    sum += strength * noise3(px, py, pz);
    strength *= 0.5;
    [px, py, pz] = [2.03 * px + 3.1, 2.03 * py + 1.7, 2.03 * pz + 5.3];
  }
  return sum;
}

/** 0 to 1, even over any few neighbours. */
const scatter = (column: number, row: number): number => {
  const value = 52.9829189 * ((0.06711056 * column + 0.00583715 * row) % 1);
  return value - Math.floor(value);
};

export function paintMist(p: Painting, terrain: Terrain, view: View, mist: Mist): void {
  const { top, bottom, level, torn, shreds, thickness, shade, lit, horizonAt } = mist;
  const density = (x: number, y: number, z: number): number => {
    const room = (level(x, z) - y) / torn;
    return room < -1.5 ? 0 : clamp(room + 0.75 * shredsAt(x, y, z, shreds));
  };
  // Mist is soft: four neighbours that look equally far into it share what the first one has found.
  const found = new Float32Array(((p.columns >> 1) + 1) * ((p.rows >> 1) + 1) * 5);
  p.paint((px, py, ink) => {
    const [column, row] = [Math.floor(px * p.scale), Math.floor(py * p.scale)];
    const shared = ((row >> 1) * ((p.columns >> 1) + 1) + (column >> 1)) * 5;
    const isFirst = ((column | row) & 1) === 0;
    const [dx, dy] = [(px - view.middle) / view.zoom, (py - view.horizon) / view.zoom];
    const wall = Math.min(terrain.distanceAt(px, py), view.far);
    if (!isFirst && Math.abs(found[shared + 4]! - wall) < wall * 0.01) {
      ink.set([found[shared]!, found[shared + 1]!, found[shared + 2]!]);
      return found[shared + 3]!;
    }
    const above = view.height - top;
    // Where the ray enters the layer; one that rises never does.
    let z = above > 0 ? Math.max(view.near, above / Math.max(dy, 0.0001)) : view.near;
    // No two neighbours stop at the same distances: their steps would show as lines.
    z *= 1 + 0.012 * scatter(column, row);
    let [clear, l, a, b] = [1, 0, 0, 0];
    while (clear > 0.03 && z < wall) {
      const step = 0.35 + z * 0.012;
      const [x, y] = [view.x + dx * z, view.height - dy * z];
      if (y < bottom || (y > top + 1 && dy <= 0)) break;
      const thick = density(x, y, z);
      if (thick > 0) {
        // Less of it towards the light means that the light gets here.
        const beyond = density(x + shreds * 0.25, y + shreds * 0.27, z + shreds * 0.17);
        const far = smooth(0, horizonAt, z);
        ink
          .from(shade, far)
          .blend(lit, far, clamp(0.35 + 0.9 * (thick - beyond) + (y - (bottom + top) / 2) * 0.04));
        const share = clear * (1 - Math.exp(-thick * step * thickness));
        l += ink.l * share;
        a += ink.a * share;
        b += ink.b * share;
        clear -= share;
      }
      z += step;
    }
    const cover = 1 - clear;
    if (cover > 0) ink.set([l / cover, a / cover, b / cover]);
    if (isFirst) found.set([ink.l, ink.a, ink.b, cover, wall], shared);
    return cover;
  });
}
