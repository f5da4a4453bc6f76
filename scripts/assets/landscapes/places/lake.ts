// 湖畔: still water between mountains, a fisherman, reeds.
import { clamp, lerp, ok, ramp, smooth, toHex } from '../colors.ts';
import { glow } from '../glow.ts';
import { noise, noise3, random, rough } from '../noise.ts';
import { paintMist } from '../paintMist.ts';
import type { Painting } from '../Painting.ts';
import { paintLight, paintSky, paintStars, paintVeils } from '../sky.ts';
import { Terrain } from '../Terrain.ts';

/** Hills behind hills: how far from the shore, how high. */
const HILLS = [
  { away: 40, height: 24, seed: 3.4 },
  { away: 150, height: 46, seed: 7.2 },
  { away: 340, height: 84, seed: 12.6 },
  { away: 640, height: 128, seed: 21.3 },
];

/**
 * Paints sky and land first, then fills the water by mirroring the picture made so far. Whatever
 * should be reflected has to be painted before that pass. The fisherman and the reeds come after
 * it, so they are missing from the mirror and the boat brings its own reflection.
 */
export async function lake(p: Painting): Promise<void> {
  const horizon = p.height * p.pick(0.44, 0.44, 0.47);
  const sky = p.by(
    ramp(
      [0, ok(0.8, 0.08, 235)],
      [0.5, ok(0.89, 0.055, 225)],
      [0.85, ok(0.95, 0.03, 120)],
      [1, ok(0.965, 0.04, 90)],
    ),
    ramp(
      [0, ok(0.13, 0.045, 245)],
      [0.5, ok(0.2, 0.055, 238)],
      [0.85, ok(0.29, 0.055, 228)],
      [1, ok(0.36, 0.05, 215)],
    ),
  );
  paintSky(p, sky, horizon);
  await paintStars(p, 150, horizon * 0.8, 45);
  paintVeils(
    p,
    p.by(ok(0.985, 0.02, 100), ok(0.35, 0.045, 225)),
    p.by(0.65, 0.35),
    horizon * 0.2,
    horizon * 0.9,
  );
  const sun = { x: p.width * p.pick(0.6, 0.6, 0.62), y: p.height * p.pick(0.28, 0.28, 0.2) };
  paintLight(p, {
    ...sun,
    radius: p.by(40, 34),
    color: p.by(ok(0.994, 0.028, 82), ok(0.51, 0.02, 200)),
    glow: p.by(ok(0.99, 0.05, 88), ok(0.4, 0.045, 225)),
    reach: p.by(440, 340),
    strength: p.by(0.85, 0.9),
  });
  // Height is exactly 0 on the lake and rises from the shore inland. The water pass counts on that
  // flat zero to tell lake from land.
  const heightAt = (x: number, z: number): number => {
    // The square term brings the shore closer at the sides, so the lake lies in a bay: at x = 100
    // it is 16 units nearer, or 4.8 with the third choice.
    const shore = 130 + 40 * noise(x / 120 + 8, 2) - 0.0016 * x * x * p.pick(1, 1, 0.3);
    const inland = z - shore;
    if (inland <= 0) return 0;
    let up = 0;
    for (const { away, height, seed } of HILLS) {
      // Distance from the crest line, measured in one and a half hill heights. The noise bends the
      // crest so that it doesn't run parallel to the shore.
      const across = (inland - away - 0.3 * height * noise(x / height, seed)) / (height * 1.5);
      // At 2.2 the bell curve is down to about 0.008 of its height, so leaving out the rest shows
      // no step and saves two noise calls for each hill.
      if (Math.abs(across) > 2.2) continue;
      const along =
        0.5 +
        0.62 * noise(x / (height * 1.9) + seed, seed) +
        0.16 * noise(x / (height * 0.6), z / (height * 0.9) + seed);
      // The highest hill wins instead of all being added, so overlapping ranges keep their own
      // outlines. The floor of 0.1 stops the noise from cutting a range down to nothing.
      up = Math.max(up, height * Math.max(0.1, along) * Math.exp(-across * across));
    }
    // Hills grow to full height over the first 30 units of land, while the last term adds a low
    // bank of up to 1 unit. Both start at 0, so the land meets the water without a step.
    return smooth(0, 30, inland) * up * (1 + 0.035 * rough(x / 16, z / 16, 2)) + smooth(0, 10, inland);
  };
  // The eye is only 9 units above the water. The water pass turns pixels back into places with
  // these same numbers, so they have to be the ones the terrain was built with.
  const view = { x: 0, height: 9, horizon, middle: p.width / 2, zoom: 900, near: 8, far: 1300 };
  const terrain = new Terrain(p, view, heightAt);
  const lit = p.by(
    ramp([0, ok(0.8, 0.08, 172)], [0.45, ok(0.85, 0.06, 215)], [1, ok(0.935, 0.035, 200)]),
    ramp([0, ok(0.28, 0.045, 215)], [0.5, ok(0.29, 0.05, 230)], [1, ok(0.35, 0.05, 218)]),
  );
  const shade = p.by(
    ramp([0, ok(0.69, 0.085, 200)], [0.45, ok(0.76, 0.08, 232)], [1, ok(0.91, 0.04, 225)]),
    ramp([0, ok(0.14, 0.035, 228)], [0.5, ok(0.21, 0.045, 235)], [1, ok(0.335, 0.05, 222)]),
  );
  terrain.paint((x, z, height, ink) => {
    // The sampling step widens with distance, from 0.5 at z 100 to 2.3 at z 1000, so that far
    // slopes are not shaded by detail smaller than a pixel.
    const e = 0.3 + z * 0.002;
    const slopeX = (heightAt(x + e, z) - height) / e;
    const slopeZ = (heightAt(x, z + e) - height) / e;
    const far = smooth(90, 900, z) ** 0.8;
    // Ground that falls to the right has a negative slopeX and turns towards the sun, which stands
    // right of the middle. Moving the sun to the left half would call for the opposite sign.
    ink.from(shade, far).blend(lit, far, smooth(-0.9, 1.1, -slopeX - 0.2 * slopeZ));
  });
  paintMist(p, terrain, view, {
    top: 60,
    bottom: 0,
    // Over the near water the mist is sunk by up to 14 units, an effect that is gone by z 190, so
    // it gathers on the far shore.
    level: (x, z) => 7 * noise3(x / 90, 2, z / 80) + 0.045 * (z - 130) - 14 * smooth(190, 100, z),
    torn: 7,
    shreds: 22,
    thickness: 0.03,
    horizonAt: 900,
    shade: p.by(
      ramp([0, ok(0.93, 0.03, 200)], [1, ok(0.955, 0.035, 100)]),
      ramp([0, ok(0.28, 0.04, 228)], [1, ok(0.36, 0.045, 215)]),
    ),
    lit: p.by(
      ramp([0, ok(0.98, 0.02, 120)], [1, ok(0.975, 0.035, 95)]),
      ramp([0, ok(0.36, 0.04, 225)], [1, ok(0.39, 0.045, 215)]),
    ),
  });

  // Copies, because the next pass writes to these channels while it reads the mirrored places.
  // Without them a row could pick up water that has just been repainted.
  const above = { l: p.l.slice(), a: p.a.slice(), b: p.b.slice() };
  const deep = p.by(
    ramp([0, ok(0.9, 0.045, 205)], [1, ok(0.755, 0.08, 228)]),
    ramp([0, ok(0.28, 0.045, 225)], [1, ok(0.13, 0.04, 238)]),
  );
  // Returning 0 leaves a pixel as it was, and 1 takes the new colour. For each pixel below the
  // horizon the pass finds the place on the water, checks that water is what is seen there, and
  // fetches the colour mirrored above the horizon.
  p.paint((px, py, ink) => {
    const down = py - horizon;
    if (down <= 0) return 0;
    // Where the line of sight meets height 0. With the eye at 9 and zoom 900, a pixel 81 below the
    // horizon looks at z = 8100 / 81 = 100.
    const z = (view.height * view.zoom) / down;
    const seen = terrain.distanceAt(px, py);
    // If the terrain is met at another distance than the flat water would be, land is in the way
    // and keeps its colour. The tolerance grows with distance: 4 units at z 100.
    if (Math.abs(seen - z) > z * 0.03 + 1) return 0;
    const x = ((px - view.middle) / view.zoom) * z;
    const waves = rough(x / 5 + 0.3 * noise(x / 9, z / 3), z / 1.1, 3);
    const breeze = smooth(0.1, 0.5, rough(x / 60 + 4, z / 14, 2));
    // Ripples shift the mirrored place further the nearer they are, with a factor of 4 at the
    // horizon and 13 at 100 below it. Patches of breeze more than double that.
    const bend = waves * (4 + down * 0.09) * (1 + 1.4 * breeze);
    // A pixel 100 below the horizon looks 94 above it, before ripples. The clamp is needed because
    // the water is taller than the sky: the lowest rows would otherwise reach past the top of the
    // picture.
    const row = clamp(Math.floor((horizon - down * 0.92 - 2 + bend) * p.scale), 0, p.rows - 1);
    const column = clamp(Math.floor((px + bend * 0.15) * p.scale), 0, p.columns - 1);
    const at = row * p.columns + column;
    ink.set([above.l[at]!, above.a[at]!, above.b[at]!]);
    const steep = down / (p.height - horizon);
    // Far water is mostly mirror and near water shows more of its own depth, so the share of the
    // deep colour rises to 0.62 at the bottom edge. The ripples' own light and dark also start
    // from nothing at the horizon.
    ink
      .blend(deep, steep, lerp(p.by(0.16, 0.4), 0.62, smooth(0, 1, steep)))
      .lift(waves * 0.03 * smooth(0, 0.3, steep));
    return 1;
  }, horizon);

  await paintFisher(
    p,
    ...p.pick<[number, number]>(
      [p.width * 0.36, p.height * 0.64],
      [p.width * 0.36, p.height * 0.66],
      [p.width * 0.34, p.height * 0.7],
    ),
  );
  await paintReeds(p);
}

/**
 * All shapes are drawn around the boat's middle, with negative y upwards, then moved and enlarged
 * together. By day the lamp is an empty string and adds nothing.
 */
async function paintFisher(p: Painting, x: number, y: number): Promise<void> {
  const ink = toHex(p.by(ok(0.42, 0.06, 230), ok(0.07, 0.02, 240)));
  const cloth = toHex(p.by(ok(0.62, 0.13, 35), ok(0.2, 0.05, 30)));
  const straw = toHex(p.by(ok(0.85, 0.075, 85), ok(0.4, 0.06, 75)));
  const lamp = p.night
    ? `${glow('g', -27, -13, 110, ok(0.88, 0.11, 72), 0.9)}<path d="M-27 -4V-17" stroke="${ink}" stroke-width="1"/><circle cx="-27" cy="-13" r="2.6" fill="#fff0cc"/><path d="M-30 10H-24M-32 16H-23M-29 23H-25" stroke="#ffc981" stroke-width="1.6" opacity=".6"/>`
    : '';
  // Kept as a string because it is drawn twice, once upright and once as its reflection.
  const boat = `<path d="M-38 -6C-24 1 22 1 40 -8C34 5 22 7 0 7C-20 7 -32 4 -38 -6Z" fill="${ink}"/>
    <path d="M-5 0C-7 -9 -4 -15 1 -15C6 -15 9 -8 8 0Z" fill="${cloth}"/><path d="M-9 -13C-4 -15 -1 -21 1 -21C3 -21 7 -15 12 -13Q1 -10.5 -9 -13Z" fill="${straw}"/>
    <path d="M5 -7L44 -27" stroke="${ink}" stroke-width="1" fill="none"/>`;
  // The negative vertical scale turns the copy upside down and flattens it. It is drawn before the
  // upright boat, which hides the overlap, and its blur is wider sideways than up and down, as on
  // rippled water.
  await p.draw(`<defs><filter id="s" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="1.6 .5"/></filter></defs>
    <g transform="translate(${x} ${y}) scale(1.15)">${lamp}<g transform="translate(0 13) scale(1 -.8)" opacity=".4" filter="url(#s)">${boat}</g>${boat}
    <path d="M44 -27V7" stroke="${ink}" stroke-width=".35"/><path d="M-46 8C-20 11 24 11 50 8M38 11C46 9.6 54 9.6 60 11" stroke="${toHex(p.by(ok(0.99, 0.01, 200), ok(0.42, 0.05, 220)))}" stroke-width=".9" fill="none" opacity=".7"/></g>`);
}

/** Along the near bank, out of the way of everything that stands on the screen. */
async function paintReeds(p: Painting): Promise<void> {
  // A fixed seed gives the same reeds on every run. Each reed takes its numbers in a set order, so
  // one more or one fewer call to next changes all the reeds after it.
  const next = random(27);
  const tones = p
    .by([ok(0.6, 0.085, 190), ok(0.7, 0.085, 170)], [ok(0.08, 0.025, 230), ok(0.12, 0.03, 225)])
    .map(toHex);
  const plume = toHex(p.by(ok(0.83, 0.06, 75), ok(0.22, 0.035, 90)));
  let reeds = '';
  const count = p.pick(52, 60, 84);
  for (let reed = 0; reed < count; reed++) {
    const left = next() < p.pick(0.3, 0.3, 0.5);
    // The power crowds the reeds at the edges: a draw of 0.5 becomes 0.31 of the allowed reach.
    const away = next() ** 1.7 * p.pick(0.34, 0.3, 0.2) * p.width;
    const x = left ? away * 0.7 : p.width - away;
    // Reeds get shorter towards the middle. At the widest reach, 0.34 of the width, the factor is
    // still 0.46, so the length stays positive; a reach above 0.62 would turn it negative.
    const long = (60 + 190 * next()) * (1 - (away / p.width) * 1.6);
    const bend = (next() - 0.35) * long * 0.42;
    // Roots lie 12 units below the picture, which hides the cut ends of the stalks.
    const foot = p.height + 12;
    const [tipX, tipY] = [x + bend, foot - long];
    const wide = 1.2 + 1.8 * next();
    reeds += `<path d="M${(x - wide).toFixed(1)} ${foot}Q${(x - wide).toFixed(1)} ${(foot - long * 0.6).toFixed(1)} ${tipX.toFixed(1)} ${tipY.toFixed(1)}Q${(x + wide).toFixed(1)} ${(foot - long * 0.55).toFixed(1)} ${(x + wide).toFixed(1)} ${foot}Z" fill="${tones[reed % 2]}"/>`;
    // About a quarter of the reeds go on to get a plume.
    if (next() > 0.24) continue;
    // The lean is measured from upright, positive to the right, which agrees with the direction of
    // SVG's rotate. The factor 1.6 below tilts the plume further than the straight line from root
    // to tip, since the stalk curves most at its end.
    const turn = (Math.atan2(bend, long) * 180) / Math.PI;
    reeds += `<path d="M0 4C-4 -6 -3.4 -22 1 -34C4.6 -22 4.6 -6 0 4Z" transform="translate(${tipX.toFixed(1)} ${tipY.toFixed(1)}) rotate(${(turn * 1.6).toFixed(0)})" fill="${plume}"/>`;
  }
  await p.draw(reeds);
}
