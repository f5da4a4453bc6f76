// 稻田: terraces full of ripe rice and of sky, an egret over them.
import { clamp, lerp, ok, ramp, smooth, toHex } from '../colors.ts';
import { noise, noise3, ridged, rough } from '../noise.ts';
import { paintMist } from '../paintMist.ts';
import type { Painting } from '../Painting.ts';
import { paintLight, paintSky, paintStars, paintVeils } from '../sky.ts';
import { Terrain } from '../Terrain.ts';

/**
 * Height of one terrace in the terrain's units. heightAt and the painter in fields both divide by
 * it, so shape and colour stay in step when it changes.
 */
const STEP = 1.5;

/** The slope before it was terraced. */
const slopeAt = (x: number, z: number): number => {
  // The absolute value makes a V-shaped valley whose floor winds around x = 0 and whose sides
  // climb 0.3 per unit. It flattens out between z 120 and 260, where the far hills take over.
  const valley = Math.abs(x + 14 * noise(z / 70, 3)) * 0.3 * smooth(260, 120, z);
  const hills = 8 * noise(x / 44 + 4.2, z / 52) + 2.6 * noise(x / 17, z / 19 + 6);
  return valley + hills + 0.02 * z + 6 * smooth(30, 8, z);
};
const farHills = (x: number, z: number): number =>
  smooth(190, 420, z) * (4 + 74 * ridged(x / 210 + 1.4, z / 230 + 0.6, 4, 0.36) ** 1.6);
/**
 * Cuts the smooth slope into steps. A slope of 7 is 4.67 steps: level 4, part 0.67, so the ground
 * stays flat at 6. At 7.35 the part is 0.9, halfway up the riser, and the ground is at 6.75.
 */
const heightAt = (x: number, z: number): number => {
  const slope = slopeAt(x, z);
  // Floor, not truncation, keeps part between 0 and 1 below zero too: a slope of -0.3 gives level
  // -1 and part 0.8.
  const level = Math.floor(slope / STEP);
  const part = slope / STEP - level;
  const terraced = STEP * (level + smooth(0.8, 1, part));
  // Steps melt back into the plain slope between z 150 and 240, and the far hills are added
  // afterwards, so they are not cut into terraces.
  return lerp(terraced, slope, smooth(150, 240, z)) + farHills(x, z);
};

/**
 * Works from back to front, because each stage covers what is already there: sky, stars, veils and
 * light, then the ground, the mist that lies on it, and the birds. The sky ramp is used again for
 * the flooded terraces, so a change to it also changes the water.
 */
export async function fields(p: Painting): Promise<void> {
  const horizon = p.height * p.pick(0.4, 0.38, 0.38);
  const sky = p.by(
    ramp(
      [0, ok(0.85, 0.045, 215)],
      [0.5, ok(0.92, 0.035, 170)],
      [0.85, ok(0.96, 0.05, 98)],
      [1, ok(0.965, 0.06, 92)],
    ),
    ramp(
      [0, ok(0.13, 0.035, 225)],
      [0.5, ok(0.2, 0.04, 215)],
      [0.85, ok(0.3, 0.045, 190)],
      [1, ok(0.38, 0.05, 150)],
    ),
  );
  paintSky(p, sky, horizon);
  await paintStars(p, 150, horizon * 0.85, 25);
  paintVeils(
    p,
    p.by(ok(0.985, 0.025, 95), ok(0.34, 0.04, 190)),
    p.by(0.55, 0.3),
    horizon * 0.25,
    horizon * 0.95,
  );
  const sun = { x: p.width * p.pick(0.4, 0.42, 0.36), y: p.height * p.pick(0.27, 0.25, 0.2) };
  paintLight(p, {
    ...sun,
    radius: p.by(40, 34),
    color: p.by(ok(0.995, 0.03, 98), ok(0.51, 0.025, 120)),
    glow: p.by(ok(0.99, 0.06, 95), ok(0.4, 0.04, 160)),
    reach: p.by(440, 340),
    strength: 0.9,
  });
  // The same view goes to the terrain and to the mist, and its horizon is the one the sky was
  // painted to. A separate value in any of them would pull the layers apart.
  const view = { x: 0, height: 36, horizon, middle: p.width / 2, zoom: 900, near: 14, far: 700 };
  const terrain = new Terrain(p, view, heightAt);
  const rice = p.by(
    ramp([0, ok(0.87, 0.11, 97)], [0.45, ok(0.9, 0.1, 98)], [1, ok(0.955, 0.05, 95)]),
    ramp([0, ok(0.32, 0.06, 103)], [0.45, ok(0.33, 0.05, 130)], [1, ok(0.31, 0.04, 175)]),
  );
  const green = p.by(
    ramp([0, ok(0.765, 0.11, 122)], [0.45, ok(0.82, 0.095, 118)], [1, ok(0.945, 0.05, 100)]),
    ramp([0, ok(0.16, 0.035, 150)], [0.45, ok(0.24, 0.04, 155)], [1, ok(0.29, 0.04, 180)]),
  );
  terrain.paint((x, z, height, ink) => {
    // Level and part are worked out again from the bare slope, because the height handed in
    // already holds the smoothed steps and the far hills and no longer tells which terrace this
    // is.
    const slope = slopeAt(x, z);
    const level = Math.floor(slope / STEP);
    const part = slope / STEP - level;
    const far = smooth(0, 420, z) ** 0.75;
    // The level goes into the noise, so neighbouring terraces differ while one terrace changes
    // slowly along x. The subtraction pushes the distant ones towards rice.
    const kind = noise(level * 3.7 + 0.5, x / 60 + level * 1.3) - smooth(120, 190, z);
    // The riser colour sets in a little before part 0.8, where the ground starts to climb, so the
    // edge of the step is covered as well.
    const riser = smooth(0.74, 0.82, part) * smooth(210, 120, z);
    if (kind > 0.02) {
      // Water shows the sky that is behind it, paler towards the sun.
      const steep = (view.height - height) / z;
      // The steeper the look down, the nearer the start of the sky ramp. At height 6, z 60 gives
      // steep 0.5 and ramp place 0.25; z 150 gives 0.2 and 0.7.
      ink.from(sky, clamp(1 - steep * 1.5)).lift(p.by(0.015, 0.1));
    } else {
      const rows = 0.03 * noise(x * 2.2, z * 1.1) * smooth(90, 20, z);
      ink
        .from(green, far)
        .blend(rice, far, smooth(0.2, -0.35, kind) * 0.9)
        .lift(rows);
    }
    // The colour of the flat top is kept as plain numbers before ink is overwritten with riser
    // grass. It is then mixed back in by whatever share is not riser, so a riser of 0 restores the
    // top.
    const { l, a, b } = ink;
    ink
      .from(green, far)
      .lift(0.03 * rough(x, z, 2))
      .mix([l, a, b], 1 - riser * smooth(240, 150, z));
    // A trodden bank at the rim of each step
    const bank = smooth(0.1, 0.03, part) + smooth(0.66, 0.73, part) * (1 - riser);
    // The bank has two strips: the foot of the riser behind, at parts below 0.1, and the rim in
    // front, from 0.66 until the riser colour takes over. Both fade out between z 60 and 200,
    // where they would be too fine to draw.
    ink.mix(p.by(ok(0.93, 0.07, 95), ok(0.37, 0.045, 140)), clamp(bank) * 0.6 * smooth(200, 60, z));
  });
  paintMist(p, terrain, view, {
    top: 44,
    bottom: -14,
    // The last term sinks the mist by up to 26 units close to the viewer and lets go at z 90,
    // which keeps the nearest terraces clear.
    level: (x, z) => 4 + z * 0.1 + 6 * noise3(x / 50, 2, z / 44) - 26 * smooth(90, 20, z),
    torn: 7,
    shreds: 18,
    thickness: 0.06,
    horizonAt: 500,
    shade: p.by(
      ramp([0, ok(0.92, 0.04, 120)], [1, ok(0.955, 0.05, 95)]),
      ramp([0, ok(0.26, 0.035, 190)], [1, ok(0.37, 0.045, 160)]),
    ),
    lit: p.by(
      ramp([0, ok(0.98, 0.03, 98)], [1, ok(0.975, 0.05, 95)]),
      ramp([0, ok(0.36, 0.035, 170)], [1, ok(0.4, 0.045, 150)]),
    ),
  });

  // The tuple type lets the chosen pair be spread into the x and y parameters; a plain number
  // array would not pass the type check.
  await paintEgrets(
    p,
    ...p.pick<[number, number]>(
      [p.width * 0.66, p.height * 0.53],
      [p.width * 0.66, p.height * 0.52],
      [p.width * 0.66, p.height * 0.5],
    ),
  );
}

/**
 * Builds one bird around the origin and places three copies of it, so a change to the bird shows
 * in the whole flock.
 */
async function paintEgrets(p: Painting, x: number, y: number): Promise<void> {
  const white = toHex(p.by(ok(1, 0, 0), ok(0.6, 0.02, 160)));
  const shade = toHex(p.by(ok(0.86, 0.03, 160), ok(0.45, 0.03, 170)));
  const beak = toHex(p.by(ok(0.6, 0.1, 70), ok(0.3, 0.05, 80)));
  // Later shapes cover earlier ones: legs and far wing first, then body and beak, and the near
  // wing on top.
  const bird = `<path d="M-8 4L-25 8.5M-8 4.6L-24 10" stroke="${beak}" stroke-width=".8"/><path d="M3 1C4 -12 14 -24 31 -29C27 -18 18 -6 9 3Z" fill="${shade}"/>
    <path d="M-11 4C-5 -2 5 -3 11 -1C15 -5 20 -5 22 -2L31 -.5L21 .8C18 1.6 16 3 13 4C6 7 -4 7 -11 4Z" fill="${white}"/><path d="M22 -2L32 -.4L22 .3Z" fill="${beak}"/>
    <path d="M7 2C4 -12 -8 -24 -27 -25C-21 -16 -12 -5 -3 4Z" fill="${white}"/>`;
  // Offset and size of each bird. The shift stands before the scale in the transform, so offsets
  // are in picture units whatever the size: the second bird is 62 to the left and 34 lower.
  const flock = [
    [0, 0, 1],
    [-62, 34, 0.8],
    [44, 58, 0.66],
  ];
  await p.draw(
    flock
      .map(([dx, dy, size]) => `<g transform="translate(${x + dx!} ${y + dy!}) scale(${size})">${bird}</g>`)
      .join(''),
  );
}
