// Firs on the hills of a terrain, the far ones first, each in the tone of its distance.
import { Ink, type Ramp, smooth, toHex } from './colors.ts';
import { random } from './noise.ts';
import type { Painting } from './Painting.ts';
import type { Terrain } from './Terrain.ts';

interface Wood {
  seed: number;
  /** How many places are tried, and between which distances. */
  tries: number;
  near: number;
  far: number;
  /** Whether one grows at a place, 0 never to 1 always. */
  density: (x: number, z: number) => number;
  /** In the terrain's measure. */
  height: number;
  /** From near to far, which is where `horizonAt` is. */
  tone: Ramp;
  snow?: Ramp;
  horizonAt: number;
}

const toPath = (points: readonly (readonly number[])[]) =>
  points.map(([x, y]) => `L${x!.toFixed(3)} ${y!.toFixed(3)}`).join('');

/** One high, its foot at 0 0: branches that hang a little, no two alike. */
function drawFir(next: () => number): { tree: string; snow: string } {
  const tiers = 7;
  const side = (sign: number) => {
    const points: [number, number][] = [];
    for (let tier = 1; tier <= tiers; tier++) {
      const down = tier / tiers;
      const reach = 0.235 * down ** 0.85 * (0.8 + 0.4 * next());
      points.push([sign * reach, -1 + down * 0.92 + 0.02 * next()]);
      if (tier < tiers) points.push([sign * reach * 0.48, -1 + down * 0.92 - 0.035]);
    }
    return points;
  };
  const [left, right] = [side(-1), side(1)];
  const outline = [...right, [0, -0.05], ...left.toReversed()];
  // It lies on what each branch turns to the sky.
  const snow = left
    .filter((_, at) => at % 2 === 0)
    .map(
      ([x, y]) =>
        `M${(x * 0.96).toFixed(3)} ${(y - 0.012).toFixed(3)}Q${(x * 0.45).toFixed(3)} ${(y - 0.05).toFixed(3)} ${(-x * 0.25).toFixed(3)} ${(y - 0.12).toFixed(3)}Q${(x * 0.3).toFixed(3)} ${(y - 0.11).toFixed(3)} ${(x * 0.96).toFixed(3)} ${(y - 0.012).toFixed(3)}Z`,
    )
    .join('');
  return { tree: `M0 -1${toPath(outline)}Z`, snow };
}

export async function paintFirs(p: Painting, terrain: Terrain, wood: Wood): Promise<void> {
  const { seed, tries, near, far, density, height, tone, snow, horizonAt } = wood;
  const next = random(seed);
  const places: { x: number; z: number; size: number }[] = [];
  for (let attempt = 0; attempt < tries; attempt++) {
    const z = near + (far - near) * next() ** 1.4;
    const [left, right] = terrain.spanAt(z);
    const x = left + (right - left) * next();
    const size = height * (0.6 + 0.7 * next());
    if (density(x, z) > next()) places.push({ x, z, size });
  }
  places.sort((one, other) => other.z - one.z);
  const ink = new Ink();
  let shapes = '';
  for (const { x, z, size } of places) {
    const { tree, snow: flakes } = drawFir(next);
    const foot = terrain.project(x, z);
    // Behind a hill
    if (terrain.distanceAt(foot.x, foot.y) < z * 0.97 || foot.y > p.height * 1.2) continue;
    const share = smooth(0, horizonAt, z) ** 0.8;
    const scale = size * foot.size;
    const place = `transform="translate(${foot.x.toFixed(1)} ${foot.y.toFixed(1)}) scale(${scale.toFixed(2)})"`;
    if (snow) {
      // The light comes from behind on the right.
      const shadow = `<path d="M.1 -.05C-.1 -.1 -.5 .02 -.75 .14C-.4 .12 0 .04 .1 -.05Z"`;
      shapes += `${shadow} ${place} fill="${toHex([ink.from(tone, share).l, ink.a, ink.b])}" opacity=".2"/>`;
    }
    ink.from(tone, share).lift((next() - 0.5) * 0.03);
    shapes += `<path d="${tree}" ${place} fill="${toHex([ink.l, ink.a, ink.b])}"/>`;
    if (!snow) continue;
    ink.from(snow, share);
    shapes += `<path d="${flakes}" ${place} fill="${toHex([ink.l, ink.a, ink.b])}"/>`;
  }
  await p.draw(shapes);
}
