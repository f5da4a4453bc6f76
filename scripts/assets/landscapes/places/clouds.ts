// 云海: peaks in a sea of clouds, and a balloon above it.
import { ok, ramp, smooth, toHex } from '../colors.ts';
import { glow } from '../glow.ts';
import { noise3, ridged } from '../noise.ts';
import { paintMist } from '../paintMist.ts';
import type { Painting } from '../Painting.ts';
import { paintLight, paintSky, paintStars, paintVeils } from '../sky.ts';
import { Terrain } from '../Terrain.ts';

/**
 * In the terrain's measure, not the picture's. `height` is a guide only: with the crags the top
 * comes out between 0.66 and 1.21 times as high, less 2.
 */
interface Peak {
  x: number;
  z: number;
  height: number;
  width: number;
}

const rockAt = (x: number, z: number, peaks: readonly Peak[]): number => {
  // Ground without a peak lies below the mist's bottom of -4, so the valleys are nothing but
  // cloud.
  let best = -10;
  for (const peak of peaks) {
    const distance = Math.hypot(x - peak.x, (z - peak.z) * 0.8) / peak.width;
    // Here only 1.5 percent of the height is left. Even for a peak of 62 that is about 1, and less
    // the 2 below it lies under zero, so the drop to -10 stays deep in the mist. It also spares
    // the costly crags.
    if (distance > 2.2) continue;
    const crag = ridged(x / 14 + 4, z / 14, 4, 0.44);
    const shape = Math.exp(-1.45 * distance ** 1.35);
    // The higher peak wins where two overlap; added up, they would swell into one. The crags
    // depend on the place alone, so they run on from one peak to the other.
    best = Math.max(best, peak.height * shape * (0.66 + 0.55 * crag) - 2);
  }
  return best;
};

/**
 * From back to front: sky, stars, veils, sun, rock, mist, balloon. The mist has to come after the
 * rock it covers, and it asks the terrain how far each ray may go.
 */
export async function clouds(p: Painting): Promise<void> {
  const { width, height } = p;
  const horizon = p.height * p.pick(0.44, 0.42, 0.44);
  const sky = p.by(
    ramp(
      [0, ok(0.8, 0.07, 300)],
      [0.5, ok(0.885, 0.055, 318)],
      [0.85, ok(0.945, 0.04, 30)],
      [1, ok(0.965, 0.045, 65)],
    ),
    ramp(
      [0, ok(0.13, 0.055, 295)],
      [0.5, ok(0.2, 0.075, 305)],
      [0.85, ok(0.33, 0.095, 335)],
      [1, ok(0.45, 0.1, 15)],
    ),
  );
  paintSky(p, sky, horizon);
  await paintStars(p, 160, horizon * 0.8, 12);
  paintVeils(
    p,
    p.by(ok(0.975, 0.03, 40), ok(0.4, 0.08, 340)),
    p.by(0.6, 0.4),
    horizon * 0.25,
    horizon * 0.95,
  );
  const sun = { x: p.width * p.pick(0.58, 0.6, 0.62), y: p.height * p.pick(0.335, 0.3, 0.27) };
  paintLight(p, {
    ...sun,
    radius: p.by(44, 36),
    color: p.by(ok(0.99, 0.03, 70), ok(0.52, 0.08, 35)),
    glow: p.by(ok(0.985, 0.05, 70), ok(0.42, 0.09, 350)),
    reach: p.by(460, 340),
    strength: 0.9,
  });
  const peaks: Peak[] = p.pick(
    [
      { x: -22, z: 95, height: 46, width: 16 },
      { x: 38, z: 170, height: 62, width: 24 },
      { x: 9, z: 52, height: 15, width: 8 },
    ],
    [
      { x: -24, z: 95, height: 46, width: 16 },
      { x: 38, z: 170, height: 62, width: 24 },
    ],
    [
      { x: -38, z: 100, height: 40, width: 17 },
      { x: 62, z: 150, height: 56, width: 26 },
      { x: -90, z: 220, height: 50, width: 30 },
    ],
  );
  // Terrain and mist must share this view, or the mist would end at the wrong distances. The eye
  // at 26 is 9 above the mist's top of 17: a ray 80 below the horizon sinks 80 / 800 = 0.1 per
  // step and enters the mist at about 90.
  const view = { x: 0, height: 26, horizon, middle: p.width / 2, zoom: 800, near: 12, far: 700 };
  const terrain = new Terrain(p, view, (x, z) => rockAt(x, z, peaks));
  const rock = p.by(
    ramp([0, ok(0.69, 0.065, 295)], [1, ok(0.84, 0.06, 315)]),
    ramp([0, ok(0.1, 0.035, 295)], [1, ok(0.27, 0.08, 315)]),
  );
  const rockLit = p.by(
    ramp([0, ok(0.82, 0.06, 350)], [1, ok(0.92, 0.05, 20)]),
    ramp([0, ok(0.26, 0.06, 330)], [1, ok(0.38, 0.09, 345)]),
  );
  terrain.paint((x, z, height, ink) => {
    // The step of the slope widens with distance, so that crags too small to see do not turn into
    // speckles far away.
    const e = 0.3 + z * 0.002;
    const far = smooth(10, 480, z) ** 0.8;
    const [rx, rz] = [(rockAt(x + e, z, peaks) - height) / e, (rockAt(x, z + e, peaks) - height) / e];
    // Rock that falls to the right has a negative `rx` and so catches the light, as the sun stands
    // on the right.
    const side = smooth(-0.5, 1.6, -rx * 0.8 + rz * 0.1);
    ink.from(rock, far).blend(rockLit, far, side * 0.85);
  });
  paintMist(p, terrain, view, {
    top: 17,
    bottom: -4,
    // Between -1.5 and 16.5, which stays under `top`; a higher level would be cut off flat there,
    // because rays only enter at `top`. The different middle values keep the two waves from being
    // copies of each other.
    level: (x, z) => 7.5 + 6 * noise3(x / 46, 0.5, z / 36) + 3 * noise3(x / 17, 7.5, z / 15),
    torn: 5,
    shreds: 9,
    thickness: 0.55,
    horizonAt: 560,
    shade: p.by(
      ramp([0, ok(0.78, 0.08, 305)], [0.6, ok(0.86, 0.065, 325)], [1, ok(0.95, 0.045, 45)]),
      ramp([0, ok(0.16, 0.06, 298)], [0.6, ok(0.25, 0.075, 315)], [1, ok(0.42, 0.095, 0)]),
    ),
    lit: p.by(
      ramp([0, ok(0.985, 0.02, 40)], [0.6, ok(0.97, 0.035, 50)], [1, ok(0.965, 0.045, 62)]),
      ramp([0, ok(0.44, 0.07, 315)], [0.6, ok(0.45, 0.09, 335)], [1, ok(0.46, 0.1, 5)]),
    ),
  });
  // After the mist, so that no cloud covers it.
  await paintBalloon(
    p,
    ...p.pick<[number, number, number]>(
      [width * 0.37, height * 0.3, 1],
      [width * 0.36, height * 0.28, 1],
      [width * 0.44, height * 0.2, 0.95],
    ),
  );
}

/** Light on the right, as the sun is. */
const gradient = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x1="1" y1="0" x2="0" y2=".6"><stop offset="0" stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`;

async function paintBalloon(p: Painting, x: number, y: number, size: number): Promise<void> {
  const [red, deep] = p
    .by([ok(0.7, 0.15, 25), ok(0.58, 0.14, 15)], [ok(0.66, 0.15, 40), ok(0.4, 0.12, 20)])
    .map(toHex);
  const [cream, shadow] = p
    .by([ok(0.96, 0.035, 75), ok(0.84, 0.055, 50)], [ok(0.88, 0.09, 75), ok(0.58, 0.1, 45)])
    .map(toHex);
  // Comes first in the group and so lies behind the balloon. Its id must differ from the `r` and
  // `c` of the two gradients.
  const lights = p.night ? glow('g', 0, 4, 110, ok(0.83, 0.13, 50), 0.6) : '';
  // The cream stripes lie over the red body, and the ropes and the basket follow below it, all
  // around an origin within the body.
  await p.draw(`<g transform="translate(${x} ${y}) scale(${size})"><defs>${gradient('r', red!, deep!)}${gradient('c', cream!, shadow!)}</defs>${lights}
    <path d="M0 -27C16 -27 23 -16 23 -5C23 8 9 18 4.5 25H-4.5C-9 18 -23 8 -23 -5C-23 -16 -16 -27 0 -27Z" fill="url(#r)"/>
    <path d="M0 -27C11 -27 16.5 -16 16.5 -5C16.5 8 7 18 3.6 25H1.6C4.5 17 9 7 9 -5C9 -16 5 -26 0 -27C-5 -26 -9 -16 -9 -5C-9 7 -4.5 17 -1.6 25H-3.6C-7 18 -16.5 8 -16.5 -5C-16.5 -16 -11 -27 0 -27Z" fill="url(#c)"/>
    <path d="M-4 25L-3 32M4 25L3 32" stroke="${shadow}" stroke-width=".7"/>
    <path d="M-4.2 32H4.2L3.4 38H-3.4Z" fill="${toHex(p.by(ok(0.55, 0.07, 45), ok(0.15, 0.04, 330)))}"/></g>`);
}
