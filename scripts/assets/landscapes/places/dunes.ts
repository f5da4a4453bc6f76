// 沙丘: crests that the wind has drawn, long shadows, a caravan on its way.
import { clamp, lerp, ok, ramp, smooth } from '../colors.ts';
import { noise, rough } from '../noise.ts';
import type { Painting } from '../Painting.ts';
import { paintLight, paintSky, paintStars } from '../sky.ts';
import { Terrain } from '../Terrain.ts';

/** Dunes rise slowly with the wind and fall off behind their crests. */
function field(x: number, z: number, length: number, seed: number): number {
  const bend =
    0.9 * noise(x / (length * 1.7) + seed, z / (length * 2.3)) +
    0.25 * noise(x / (length * 0.6), z / length + seed);
  // Counts dunes away from the viewer, one for each `length`; `bend` and the sine make their lines
  // wander.
  const phase = z / length + bend + 0.35 * Math.sin(x / (length * 1.9) + seed);
  const part = phase - Math.floor(phase);
  // Both branches give 1 at 0.68, so the crest has no step. The far side is about twice as steep
  // as the near one.
  const rise = part < 0.68 ? part / 0.68 : (1 - part) / 0.32;
  // Each dune has its own size through the whole part of `phase`. That part jumps between two
  // dunes, but `rise` is 0 there, so no step shows.
  const size = 0.55 + 0.45 * noise(x / (length * 2.2) + seed * 3, Math.floor(phase) * 7.3 + seed);
  return lerp(rise, rise * rise * (3 - 2 * rise), 0.55) * Math.max(0.12, size);
}

interface Great {
  x: number;
  z: number;
  height: number;
  /** Each arm leads away from the top: [direction in radians, how far it falls for each step]. */
  arms: readonly (readonly [number, number])[];
}

/**
 * How far a crest swings aside. It is 0 at the top, so that all arms meet there, and the direction
 * shifts the wave so that they do not swing alike. `greatDune` and the caravan share it.
 */
const windingAt = (along: number, height: number, direction: number): number =>
  0.2 * height * Math.sin(along / (height * 0.6) + direction * 5) * smooth(0, height, along);

/**
 * The feet stand at y 0 and the head looks right. The 28 in the caravan's scale is this drawing's
 * height.
 */
const CAMEL =
  'M-13 0L-12 -10C-15 -13 -14 -17 -10 -18C-8 -24 -4 -24 -3 -19C-1 -18 0 -18 1 -19C2 -25 7 -24 8 -18C11 -16 12 -13 14 -15C16 -18 16 -22 17 -25C18 -28 22 -27 24 -25L24 -23C22 -23 21 -23 20 -21C20 -15 18 -9 12 -9L12 0H10.5L9 -9H-8L-9.5 0H-11L-10.5 -8L-11.5 0Z';

/** A great dune: winding crests lead up to one top. */
function greatDune(x: number, z: number, { x: topX, z: topZ, height, arms }: Great): number {
  const [dx, dz] = [x - topX, z - topZ];
  let best = 0;
  for (const [direction, fall] of arms) {
    // Turned into the arm's own directions: `along` leads away from the top, `aside` across the
    // crest.
    const along = dx * Math.cos(direction) + dz * Math.sin(direction);
    const aside = -dx * Math.sin(direction) + dz * Math.cos(direction);
    const winding = windingAt(along, height, direction);
    const down = along > 0 ? along * fall : -along * 0.62;
    // The highest arm wins, which leaves sharp edges. With height 25 and a fall of 0.34, the crest
    // is at 21.6 after 10 steps, and 5 beside it the sand is at 18.8.
    best = Math.max(best, height - down - 0.56 * Math.abs(aside - winding));
  }
  return best;
}

export async function dunes(p: Painting): Promise<void> {
  const horizon = p.height * p.pick(0.44, 0.42, 0.46);
  const sky = p.by(
    ramp([0, ok(0.85, 0.045, 48)], [0.5, ok(0.915, 0.05, 65)], [1, ok(0.955, 0.045, 82)]),
    ramp(
      [0, ok(0.13, 0.045, 285)],
      [0.5, ok(0.2, 0.06, 300)],
      [0.85, ok(0.3, 0.08, 345)],
      [1, ok(0.4, 0.09, 25)],
    ),
  );
  paintSky(p, sky, horizon);
  await paintStars(p, 150, horizon * 0.8, 4);
  const sun = { x: p.width * p.pick(0.62, 0.6, 0.62), y: p.height * p.pick(0.285, 0.27, 0.24) };
  paintLight(p, {
    ...sun,
    radius: p.by(40, 34),
    color: p.by(ok(0.99, 0.032, 74), ok(0.51, 0.03, 50)),
    glow: p.by(ok(0.98, 0.06, 85), ok(0.41, 0.07, 350)),
    reach: p.by(420, 340),
    strength: p.by(0.85, 0.9),
  });

  const great: Great = p.pick(
    {
      x: -4,
      z: 92,
      height: 25,
      arms: [
        [-1.62, 0.3],
        [0.2, 0.34],
        [2.8, 0.36],
      ],
    },
    {
      x: -5,
      z: 92,
      height: 25,
      arms: [
        [-1.62, 0.3],
        [0.2, 0.34],
        [2.8, 0.36],
      ],
    },
    {
      x: 20,
      z: 88,
      height: 24,
      arms: [
        [-1.9, 0.3],
        [0.15, 0.34],
        [2.9, 0.3],
      ],
    },
  );
  // Tied to the first dune, so that it moves along when that one is shifted.
  const second: Great = {
    x: great.x + 46,
    z: 170,
    height: 34,
    arms: [
      [-1.7, 0.32],
      [0.1, 0.4],
      [2.9, 0.36],
    ],
  };
  const heightAt = (x: number, z: number): number => {
    const low = 5 * field(x, z, 26, 2.2);
    const high = Math.max(greatDune(x, z, great), greatDune(x, z, second));
    // Small dunes keep 0.3 of their height on the great ones: 3 on 20 gives 20.9. The change comes
    // where `high` is 0.7 of `low`; both sums are equal there, so no edge appears.
    return Math.max(low, high, low * 0.3 + high);
  };
  const terrain = new Terrain(
    p,
    { x: 0, height: 13, horizon, middle: p.width / 2, zoom: p.pick(760, 800, 900), near: 5, far: 460 },
    heightAt,
  );
  const lit = p.by(
    ramp([0, ok(0.87, 0.095, 64)], [0.5, ok(0.91, 0.07, 70)], [1, ok(0.945, 0.045, 80)]),
    ramp([0, ok(0.36, 0.05, 28)], [0.5, ok(0.4, 0.065, 15)], [1, ok(0.4, 0.08, 20)]),
  );
  const dark = p.by(
    ramp([0, ok(0.71, 0.1, 40)], [0.5, ok(0.8, 0.075, 50)], [1, ok(0.93, 0.05, 76)]),
    ramp([0, ok(0.14, 0.03, 320)], [0.5, ok(0.23, 0.05, 335)], [1, ok(0.37, 0.08, 15)]),
  );
  // Walks from the place towards the light, to the right and away, and looks for sand above the
  // ray, which climbs 0.27 per step of reach. Returns 0 for open light to 1 for full shadow.
  const isInShadow = (x: number, z: number, height: number): number => {
    let shadow = 0;
    for (let step = 1; step <= 14; step++) {
      // From 0.12 to about 31 in 14 steps, close together at first, where small crests throw short
      // shadows.
      const reach = 0.12 * step ** 2.1;
      const above = heightAt(x + reach * 0.86, z + reach * 0.5) - height - reach * 0.27;
      // The divisor grows with the distance, so shadows of far crests have softer edges.
      shadow = Math.max(shadow, above / (0.25 + reach * 0.06));
    }
    return clamp(shadow);
  };
  terrain.paint((x, z, height, ink) => {
    const e = 0.1 + z * 0.001;
    const slopeX = (heightAt(x + e, z) - height) / e;
    const slopeZ = (heightAt(x, z + e) - height) / e;
    const wave = x * 0.9 + z * 1.6 + 1.6 * rough(x / 3, z / 3, 2);
    // Full up to a distance of 9 and gone from 34 on, where ripples this fine would only flicker.
    const ripples = 0.05 * Math.sin(wave * 6) * smooth(34, 9, z);
    // Flat sand gets 0.5; sand that rises to the right or away from the viewer turns its back to
    // the light and darkens.
    const light = 0.5 - 0.95 * slopeX - 0.35 * slopeZ + ripples + 0.05 * rough(x / 2, z / 2, 2);
    const far = smooth(10, 330, z);
    // Full shadow takes 85 percent of the light, so that the shaded sand keeps some of the lit
    // colour.
    const share = smooth(0.1, 0.95, light) * (1 - 0.85 * isInShadow(x, z, height));
    ink.from(dark, far).blend(lit, far, share);
  });

  // Up to the top they go, against the sky.
  let caravan = '';
  // The third arm, which runs to the left in all three layouts; the order of `arms` matters here.
  const [direction] = great.arms[2]!;
  for (let camel = 0; camel < 5; camel++) {
    const along = p.pick(6, 6, 8) + camel * 4.4;
    // With the crest's own winding, the camels walk exactly on the edge that `greatDune` builds.
    // The next two lines turn `along` and `aside` back into places on the ground.
    const aside = windingAt(along, great.height, direction);
    const x = great.x + along * Math.cos(direction) - aside * Math.sin(direction);
    const z = great.z + along * Math.sin(direction) + aside * Math.cos(direction);
    const foot = terrain.project(x, z);
    // A camel is 2.7 high in the terrain's measure, whatever its distance.
    const size = (foot.size * 2.7) / 28;
    // Lowered by 2 of the drawing's own units, so that the feet sink into the sand; the turn of
    // -16 lifts the head towards the top on the right.
    caravan += `<path d="${CAMEL}" transform="translate(${foot.x.toFixed(1)} ${(foot.y + size * 2).toFixed(1)}) rotate(-16) scale(${size.toFixed(3)})"/>`;
  }
  await p.draw(`<g fill="${p.by('#8f5238', '#0b050b')}">${caravan}</g>`);
}
