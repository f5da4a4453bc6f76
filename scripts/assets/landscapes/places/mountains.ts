// 远山: ridge behind ridge, mist between them, a pavilion on a height.
import { lerp, ok, ramp, smooth, toHex } from '../colors.ts';
import { glow } from '../glow.ts';
import { noise, noise3, ridged } from '../noise.ts';
import { paintFirs } from '../paintFirs.ts';
import { paintMist } from '../paintMist.ts';
import type { Painting } from '../Painting.ts';
import { paintLight, paintSky, paintStars, paintVeils } from '../sky.ts';
import { Terrain } from '../Terrain.ts';

/** A range lies across the view. */
interface Range {
  /**
   * Distance of the crest from the viewer. rangeAt also feeds it to the noise, so moving a range
   * changes its outline too.
   */
  z: number;
  /**
   * Sets the width and depth of the range as well as its height, since rangeAt measures all
   * distances in multiples of it.
   */
  height: number;
  /** Where its tops are, in the terrain's measure. */
  tops: readonly number[];
}

/**
 * Height of a single range at a place: a profile along the crest multiplied by a fall-off to the
 * front and back. Spurs are left to the caller, heightAt.
 */
function rangeAt(x: number, z: number, { z: middle, height, tops }: Range): number {
  const away = (z - middle - 0.3 * height * noise(x / (height * 1.6) + middle, 1)) / (height * 0.95);
  // Here the fall-off is down to about 1.3 percent, so the cut leaves no visible edge and spares
  // the work for most ranges at any one place.
  if (Math.abs(away) > 2.4) return 0;
  // A low, uneven crest that joins the tops, so the gaps between them don't drop to the ground.
  let along = 0.16 + 0.14 * noise(x / (height * 1.2), middle);
  // At a top the value is 1, the full height. For a range 30 high it has dropped to 0.29 at 34.5
  // units to the side. Taking the maximum keeps neighbouring tops from piling up.
  for (const top of tops)
    along = Math.max(along, Math.exp(-1.25 * Math.abs((x - top) / (height * 1.15)) ** 1.2));
  // The exponent of 1.3, less than the 2 of a bell curve, gives a sharper crest with longer feet.
  return height * along * Math.exp(-1.4 * Math.abs(away) ** 1.3);
}

/**
 * Lays sky and light first, then the ridges, the mist between them, the firs that stand out of it,
 * and last the pavilion. heightAt is shared by the terrain, the shading and the firs, so a change
 * to the ranges moves all of them together; only the pavilion's place is written out by hand.
 */
export async function mountains(p: Painting): Promise<void> {
  const horizon = p.height * p.pick(0.43, 0.42, 0.44);
  const sky = p.by(
    ramp(
      [0, ok(0.81, 0.065, 255)],
      [0.5, ok(0.895, 0.045, 248)],
      [0.85, ok(0.955, 0.03, 85)],
      [1, ok(0.965, 0.04, 70)],
    ),
    ramp(
      [0, ok(0.12, 0.045, 268)],
      [0.5, ok(0.19, 0.055, 270)],
      [0.85, ok(0.29, 0.065, 280)],
      [1, ok(0.37, 0.065, 300)],
    ),
  );
  paintSky(p, sky, horizon);
  await paintStars(p, 170, horizon * 0.85, 5);
  paintVeils(p, p.by(ok(0.98, 0.02, 70), ok(0.34, 0.05, 280)), p.by(0.5, 0.3), horizon * 0.3, horizon);
  const sun = { x: p.width * p.pick(0.6, 0.6, 0.64), y: p.height * p.pick(0.3, 0.27, 0.22) };
  paintLight(p, {
    ...sun,
    radius: p.by(40, 34),
    color: p.by(ok(0.992, 0.028, 78), ok(0.51, 0.02, 270)),
    glow: p.by(ok(0.985, 0.045, 78), ok(0.4, 0.05, 280)),
    reach: p.by(430, 340),
    strength: 0.9,
  });
  // From near to far for the reader only: heightAt takes the highest range, so the order has no
  // effect. The pavilion stands on the range at z 100, and its place further down has to follow if
  // the tops here are moved.
  const ranges: readonly Range[] = [
    { z: 58, height: 15, tops: p.pick([24], [28], [-34, 40]) },
    { z: 100, height: 30, tops: p.pick([-27], [-30], [12, -80]) },
    { z: 165, height: 46, tops: p.pick([34], [40], [-62, 110]) },
    { z: 280, height: 82, tops: p.pick([-72, 150], [-80, 160], [90, -170]) },
    { z: 470, height: 108, tops: p.pick([100, -230], [100, -230], [-60, 300]) },
    { z: 740, height: 140, tops: p.pick([-90, 290], [-90, 290], [150, -330]) },
  ];
  // Spurs multiply the height instead of adding to it, so flat ground stays flat and high ranges
  // get the deepest folds. A spur value of 0.6 leaves the height as it is.
  const heightAt = (x: number, z: number): number => {
    let up = 0;
    for (const range of ranges) up = Math.max(up, rangeAt(x, z, range));
    const spurs = ridged(x / 44 + 0.3 * noise(x / 31, z / 31), z / 44, 5, 0.42);
    return up * (0.7 + 0.5 * spurs);
  };
  const view = { x: 0, height: 44, horizon, middle: p.width / 2, zoom: 900, near: 24, far: 1000 };
  const terrain = new Terrain(p, view, heightAt);
  const lit = p.by(
    ramp([0, ok(0.79, 0.08, 250)], [0.5, ok(0.87, 0.055, 252)], [1, ok(0.94, 0.03, 240)]),
    ramp([0, ok(0.3, 0.055, 262)], [0.5, ok(0.35, 0.06, 270)], [1, ok(0.335, 0.06, 278)]),
  );
  const shade = p.by(
    ramp([0, ok(0.685, 0.1, 257)], [0.5, ok(0.77, 0.08, 258)], [1, ok(0.905, 0.04, 250)]),
    ramp([0, ok(0.11, 0.035, 265)], [0.5, ok(0.21, 0.05, 270)], [1, ok(0.3, 0.06, 276)]),
  );
  terrain.paint((x, z, height, ink) => {
    // Wider steps far away, 0.55 at z 100, keep folds smaller than a pixel from flickering in the
    // shading.
    const e = 0.25 + z * 0.003;
    const slopeX = (heightAt(x + e, z) - height) / e;
    const slopeZ = (heightAt(x, z + e) - height) / e;
    const far = smooth(0, 900, z) ** 0.7;
    // Slopes that fall to the right are lit, which suits a sun right of the middle. Far off only
    // up to 0.6 of the lit colour is used, so distant ridges flatten into silhouettes.
    ink.from(shade, far).blend(lit, far, smooth(-1.3, 1.7, -slopeX - 0.2 * slopeZ) * lerp(1, 0.6, far));
  });
  paintMist(p, terrain, view, {
    top: 60,
    bottom: -10,
    // The mist climbs with distance, around 18.5 at z 100 and 28.4 at z 280, so each range further
    // back still has its foot covered. The firs use the same slope.
    level: (x, z) => 13 + z * 0.055 + 6 * noise3(x / 70, 2, z / 60),
    torn: 8,
    shreds: 22,
    thickness: 0.09,
    horizonAt: 900,
    shade: p.by(
      ramp([0, ok(0.86, 0.05, 250)], [1, ok(0.95, 0.03, 80)]),
      ramp([0, ok(0.25, 0.05, 268)], [1, ok(0.36, 0.06, 292)]),
    ),
    lit: p.by(
      ramp([0, ok(0.965, 0.018, 240)], [1, ok(0.97, 0.035, 80)]),
      ramp([0, ok(0.4, 0.045, 268)], [1, ok(0.41, 0.055, 292)]),
    ),
  });

  await paintFirs(p, terrain, {
    seed: 17,
    tries: 9000,
    near: 30,
    far: 210,
    height: 1.5,
    density: (x, z) => {
      // The mist's level from above without its noise. Both have to be changed together, or firs
      // will stand in the mist or float far over it.
      const mistAt = 13 + z * 0.055;
      const up = heightAt(x, z) - mistAt;
      // Three conditions multiplied, so any one at 0 keeps the place bare: clear of the mist,
      // inside a clump of the noise, and not too high. Firs are densest from 4 to 12 units over
      // the mist and gone at 30, which leaves the summits bare.
      return (
        smooth(1, 4, up) *
        smooth(0.1, 0.35, noise(x / 8 + 3, z / 8) + 0.3 * noise(x / 2.5, z / 2.5)) *
        smooth(30, 12, up)
      );
    },
    horizonAt: 900,
    tone: p.by(
      ramp([0, ok(0.53, 0.09, 255)], [0.5, ok(0.74, 0.075, 255)], [1, ok(0.9, 0.04, 250)]),
      ramp([0, ok(0.085, 0.03, 262)], [0.5, ok(0.17, 0.045, 268)], [1, ok(0.3, 0.06, 285)]),
    ),
  });
  // Half a unit to the right of the first top of the range at z 100, for each of the three
  // choices. project turns that place on the ground into a point in the picture.
  const foot = terrain.project(...p.pick<[number, number]>([-26.5, 100], [-29.5, 100], [12.5, 100]));
  // The 2 units sink the base a little into the hill, so no gap shows under the floor.
  await paintPavilion(p, foot.x, foot.y + 2, p.pick(0.62, 0.62, 0.62));
}

/**
 * Drawn around the middle of its floor, with negative y upwards, so x and y say where it stands
 * and size scales it from there.
 */
async function paintPavilion(p: Painting, x: number, y: number, size: number): Promise<void> {
  const roof = toHex(p.by(ok(0.44, 0.08, 262), ok(0.07, 0.02, 262)));
  const wood = toHex(p.by(ok(0.56, 0.09, 30), ok(0.12, 0.03, 300)));
  const room = toHex(p.by(ok(0.93, 0.04, 80), ok(0.86, 0.12, 72)));
  const lights = p.night ? glow('g', 0, -9, 90, ok(0.86, 0.12, 65), 0.9) : '';
  // Built from back to front and from the ground up: the glow at night, the floor, the bright
  // room, the posts before it, then the roof that hides their upper ends. The upper storey repeats
  // this, and the spire comes last.
  await p.draw(`<g transform="translate(${x} ${y}) scale(${size})">${lights}
    <path d="M-19 0H19V3.5H-19Z" fill="${roof}"/><path d="M-13 0V-15H13V0Z" fill="${room}"/>
    <path d="M-14 0V-15H-11.6V0ZM-5.6 0V-15H-3.6V0ZM3.6 0V-15H5.6V0ZM11.6 0V-15H14V0Z" fill="${wood}"/>
    <path d="M-25 -17C-17 -17 -11 -21 -8 -27H8C11 -21 17 -17 25 -17C26 -17 26 -18.5 25 -19C24 -13.5 17 -13.5 0 -13.5C-17 -13.5 -24 -13.5 -25 -19C-26 -18.5 -26 -17 -25 -17Z" fill="${roof}"/>
    <path d="M-7 -26V-32H7V-26Z" fill="${room}"/><path d="M-7.5 -26V-32H-5.8V-26ZM5.8 -26V-32H7.5V-26ZM-1 -26V-32H1V-26Z" fill="${wood}"/>
    <path d="M-16 -33C-9 -33 -3 -38 0 -45C3 -38 9 -33 16 -33C16.6 -33 16.6 -34.5 16 -35C14 -30.6 9 -30.6 0 -30.6C-9 -30.6 -14 -30.6 -16 -35C-16.6 -34.5 -16.6 -33 -16 -33Z" fill="${roof}"/>
    <path d="M-.8 -44V-50L0 -52L.8 -50V-44Z" fill="${roof}"/></g>`);
}
