// 初雪: soft white hills, firs, a house with a red door, the first flakes.
import { ok, ramp, smooth, toHex } from '../colors.ts';
import { glow } from '../glow.ts';
import { noise, noise3, random, rough } from '../noise.ts';
import { paintFirs } from '../paintFirs.ts';
import { paintMist } from '../paintMist.ts';
import type { Painting } from '../Painting.ts';
import { paintLight, paintSky, paintStars, paintVeils } from '../sky.ts';
import { Terrain } from '../Terrain.ts';

/**
 * Four sizes of hill added up. The middle one comes in only between z 10 and 60, so no hump rises
 * right before the viewer, and the last lifts the land from z 120 on into a range that closes the
 * view.
 */
const heightAt = (x: number, z: number): number =>
  9 * noise(x / 46 + 7.7, z / 40 + 2.1) +
  4 * noise(x / 19 + 1.2, z / 17) * smooth(10, 60, z) +
  0.6 * noise(x / 6, z / 6) +
  smooth(120, 420, z) * (30 + 26 * noise(x / 120 + 3, z / 200));

/**
 * Paints sky, ground, mist and firs in that order, then the house over the firs and the flakes
 * over everything. The ground's shape lies outside the function because it is the same for every
 * format, unlike the colours and the places of sun and house.
 */
export async function snow(p: Painting): Promise<void> {
  const horizon = p.height * p.pick(0.42, 0.4, 0.42);
  const sky = p.by(
    ramp(
      [0, ok(0.84, 0.045, 262)],
      [0.5, ok(0.9, 0.035, 285)],
      [0.85, ok(0.94, 0.04, 10)],
      [1, ok(0.955, 0.045, 35)],
    ),
    ramp(
      [0, ok(0.14, 0.045, 270)],
      [0.5, ok(0.21, 0.055, 280)],
      [0.85, ok(0.32, 0.065, 315)],
      [1, ok(0.39, 0.075, 345)],
    ),
  );
  paintSky(p, sky, horizon);
  await paintStars(p, 130, horizon * 0.85, 35);
  paintVeils(
    p,
    p.by(ok(0.98, 0.025, 20), ok(0.36, 0.06, 320)),
    p.by(0.6, 0.3),
    horizon * 0.25,
    horizon * 0.95,
  );
  const sun = { x: p.width * p.pick(0.6, 0.6, 0.62), y: p.height * p.pick(0.29, 0.27, 0.22) };
  paintLight(p, {
    ...sun,
    radius: p.by(40, 34),
    color: p.by(ok(0.99, 0.03, 60), ok(0.51, 0.04, 30)),
    glow: p.by(ok(0.98, 0.045, 30), ok(0.41, 0.06, 315)),
    reach: p.by(420, 340),
    strength: p.by(0.85, 0.9),
  });
  // The terrain and the mist share this view, and its horizon is the one the sky ends at, so
  // ground, mist and sky meet on one line.
  const view = { x: 0, height: 21, horizon, middle: p.width / 2, zoom: 900, near: 9, far: 600 };
  const terrain = new Terrain(p, view, heightAt);
  const lit = p.by(
    ramp([0, ok(0.975, 0.018, 30)], [0.5, ok(0.965, 0.025, 20)], [1, ok(0.95, 0.04, 25)]),
    ramp([0, ok(0.41, 0.045, 275)], [0.5, ok(0.41, 0.055, 295)], [1, ok(0.4, 0.07, 335)]),
  );
  const shade = p.by(
    ramp([0, ok(0.8, 0.06, 265)], [0.5, ok(0.86, 0.05, 275)], [1, ok(0.93, 0.04, 350)]),
    ramp([0, ok(0.2, 0.05, 270)], [0.5, ok(0.26, 0.055, 280)], [1, ok(0.37, 0.07, 325)]),
  );
  terrain.paint((x, z, height, ink) => {
    // The distance between samples grows with z, 0.4 at z 100, so far snow is shaded by its hills
    // and not by its finest bumps.
    const e = 0.2 + z * 0.002;
    const slopeX = (heightAt(x + e, z) - height) / e;
    const slopeZ = (heightAt(x, z + e) - height) / e;
    const far = smooth(0, 420, z) ** 0.8;
    // Level snow gets 0.5, halfway between shade and light. A fall of 0.2 to the right, towards
    // the sun, gives 0.73, and an equal rise gives 0.27. The rough term adds a fine grain.
    const light = 0.5 - 1.15 * slopeX - 0.5 * slopeZ + 0.05 * rough(x / 1.5, z / 1.5, 2);
    // Both ramps are read at the same distance, so light and shade draw closer together as the
    // land recedes.
    ink.from(shade, far).blend(lit, far, smooth(0, 1, light));
  });
  paintMist(p, terrain, view, {
    top: 40,
    bottom: -14,
    // The mist rises with distance, to about 11 at z 200, and is pushed down by up to 20 units
    // near the viewer until z 70, so the foreground and the house stay clear.
    level: (x, z) => -3 + z * 0.07 + 4 * noise3(x / 50, 2, z / 44) - 20 * smooth(70, 20, z),
    torn: 7,
    shreds: 16,
    thickness: 0.05,
    horizonAt: 500,
    shade: p.by(
      ramp([0, ok(0.93, 0.03, 300)], [1, ok(0.95, 0.04, 20)]),
      ramp([0, ok(0.28, 0.05, 285)], [1, ok(0.38, 0.065, 330)]),
    ),
    lit: p.by(
      ramp([0, ok(0.98, 0.02, 20)], [1, ok(0.965, 0.04, 30)]),
      ramp([0, ok(0.38, 0.05, 290)], [1, ok(0.41, 0.065, 335)]),
    ),
  });
  await paintFirs(p, terrain, {
    seed: 61,
    tries: 3000,
    near: 30,
    far: 330,
    height: 4.2,
    // Wide noise makes the woods and finer noise frays their edges. No fir stands nearer than z 24
    // and the full density comes at z 80, which keeps the foreground open.
    density: (x, z) =>
      smooth(0.12, 0.5, noise(x / 26 + 11, z / 34 + 3) + 0.4 * noise(x / 8, z / 8)) * smooth(24, 80, z),
    horizonAt: 420,
    tone: p.by(
      ramp([0, ok(0.655, 0.055, 225)], [0.4, ok(0.76, 0.045, 250)], [1, ok(0.91, 0.04, 330)]),
      ramp([0, ok(0.1, 0.03, 250)], [0.4, ok(0.19, 0.045, 275)], [1, ok(0.36, 0.065, 325)]),
    ),
    snow: p.by(
      ramp([0, ok(0.95, 0.02, 260)], [0.4, ok(0.94, 0.025, 280)], [1, ok(0.95, 0.035, 350)]),
      ramp([0, ok(0.36, 0.04, 265)], [0.4, ok(0.35, 0.05, 280)], [1, ok(0.39, 0.065, 325)]),
    ),
  });
  // Place of the house in the terrain's units, not in the picture's, so it stays on the ground
  // when the hills or the view change.
  const home = p.pick<[number, number]>([6.5, 64], [8, 64], [13, 62]);
  const foot = terrain.project(...home);
  // The size comes from the projection of the same spot, so a house moved further back also gets
  // smaller.
  await paintHouse(p, foot.x, foot.y, foot.size * 0.085);
  await paintFlakes(p);
}

/**
 * Drawn around the foot of the house, negative y upwards, with the gable to the left and the long
 * wall to the right. The warm glow is added only at night; the windows are bright at any hour.
 */
async function paintHouse(p: Painting, x: number, y: number, size: number): Promise<void> {
  const wall = toHex(p.by(ok(0.66, 0.065, 50), ok(0.2, 0.035, 20)));
  const side = toHex(p.by(ok(0.57, 0.06, 40), ok(0.15, 0.03, 320)));
  const snowLit = toHex(p.by(ok(0.99, 0.01, 40), ok(0.5, 0.04, 280)));
  const snowShade = toHex(p.by(ok(0.87, 0.045, 275), ok(0.33, 0.05, 280)));
  const door = toHex(p.by(ok(0.58, 0.19, 24), ok(0.5, 0.17, 27)));
  const window = toHex(p.by(ok(0.93, 0.09, 85), ok(0.9, 0.11, 78)));
  const lights = p.night ? glow('g', 6, -6, 110, ok(0.86, 0.12, 62), 0.8) : '';
  // Middle, radius and opacity of each puff, from the chimney upwards. They grow and thin out as
  // they rise, and the last ones drift to the right.
  const smoke = [
    [21, -58, 4, 0.55],
    [25, -70, 6.5, 0.45],
    [22, -86, 9, 0.35],
    [30, -104, 13, 0.25],
    [42, -124, 18, 0.15],
  ]
    .map(([cx, cy, r, opacity]) => `<circle cx="${cx}" cy="${cy}" r="${r}" opacity="${opacity}"/>`)
    .join('');
  // The order hides the joins: smoke behind the chimney, chimney behind the roof, walls under the
  // snow on it. The drift comes last and covers the line where walls and door meet the ground.
  await p.draw(`<defs><filter id="s" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="4"/></filter></defs>
    <g transform="translate(${x} ${y}) scale(${size})">${lights}
    <g fill="${toHex(p.by(ok(0.99, 0.01, 30), ok(0.5, 0.05, 300)))}" filter="url(#s)">${smoke}</g>
    <path d="M18 -34V-51H25V-34Z" fill="${side}"/><path d="M17 -50H26V-54Q21.5 -56 17 -54Z" fill="${snowLit}"/>
    <path d="M6 0V-18H36V0Z" fill="${side}"/><path d="M-22 0V-18L-8 -35L6 -18V0Z" fill="${wall}"/>
    <path d="M-8 -40Q8 -42 24 -40L41 -17Q40 -14 36 -15Q20 -16 7 -15Z" fill="${snowShade}"/>
    <path d="M-27 -15Q-28 -18 -25 -20L-8 -41Q-5 -42 -4 -39L10 -18Q10 -14 6 -15L-8 -32L-22 -15Q-25 -13 -27 -15Z" fill="${snowLit}"/>
    <path d="M-13 0V-13Q-8.5 -16 -4 -13V0Z" fill="${door}"/><path d="M13 -5V-12H20V-5ZM25 -5V-12H32V-5Z" fill="${window}"/><path d="M-10.5 -20H-5.5V-25H-10.5Z" fill="${window}"/>
    <path d="M-42 4C-34 -3 -24 -2 -15 0H-2C12 -3 34 -4 50 4C30 8 -24 8 -42 4Z" fill="${snowLit}"/></g>`);
}

/**
 * Scatters flakes over the whole picture and sorts them by nearness into a sharp and a soft group,
 * so that one blur serves all the near ones instead of a filter for each.
 */
async function paintFlakes(p: Painting): Promise<void> {
  // The fixed seed repeats the same snowfall on every run. Each flake uses exactly three numbers,
  // so a fourth call would move all the flakes that follow.
  const next = random(73);
  let [sharp, soft] = ['', ''];
  for (let flake = 0; flake < 240; flake++) {
    // The fourth power makes near flakes rare: a draw of 0.5 gives 0.06, and only draws above
    // about 0.71 pass the 0.25 that counts as near.
    const [x, y, near] = [next() * p.width, next() * p.height, next() ** 4];
    // From far to near the radius goes from 0.9 to 5.9 and the opacity from 0.9 down to 0.4, so
    // the large flakes don't hide the house.
    const shape = `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${(0.9 + 5 * near).toFixed(2)}" opacity="${(0.9 - 0.5 * near).toFixed(2)}"/>`;
    // What is close to the eye is out of focus.
    if (near > 0.25) soft += shape;
    else sharp += shape;
  }
  const color = toHex(p.by(ok(1, 0, 0), ok(0.78, 0.02, 270)));
  await p.draw(
    `<defs><filter id="f" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="2"/></filter></defs>
    <g fill="${color}">${sharp}<g filter="url(#f)">${soft}</g></g>`,
    p.by(0.9, 0.6),
  );
}
