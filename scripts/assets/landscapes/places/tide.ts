// 潮汐: a shore from above; each wave leaves its foam, a boat drifts.
import { clamp, ok, ramp, smooth, toHex } from '../colors.ts';
import { glow } from '../glow.ts';
import { noise, random, rough } from '../noise.ts';
import type { Painting } from '../Painting.ts';

/**
 * Used up once, when the module loads, to fill the table below. The seed keeps the bubbles the
 * same on every run.
 */
const next = random(19);
/**
 * One point for each cell of a 64 by 64 grid, stored as x and y side by side, each a place within
 * its cell. Kept in a table because walls looks up nine of them at every call.
 */
const points = Float32Array.from({ length: 64 * 64 * 2 }, () => next());

/** How close a place is to the wall between two bubbles, 0 on it. */
function walls(x: number, y: number): number {
  // The cell the place lies in. Its nearest points are looked for in this cell and the eight
  // around it.
  const [column, row] = [Math.floor(x), Math.floor(y)];
  // Larger than any distance that can turn up: a point in the nine cells is at most about 2.83
  // away.
  let [first, second] = [9, 9];
  for (let dy = -1; dy <= 1; dy++) {
    for (let dx = -1; dx <= 1; dx++) {
      // The mask wraps the grid round, for negative cells too: column -1 becomes 63. The pattern
      // therefore repeats every 64 cells.
      const at = (((row + dy) & 63) * 64 + ((column + dx) & 63)) * 2;
      const ax = column + dx + points[at]! - x;
      const ay = row + dy + points[at + 1]! - y;
      const distance = Math.sqrt(ax * ax + ay * ay);
      // A new nearest point pushes the old one to second place; without that step second could
      // miss the true runner-up.
      if (distance < first) {
        second = first;
        first = distance;
      } else if (distance < second) second = distance;
    }
  }
  // Zero where two points are equally near, which is the border between their cells. It grows
  // towards the middle of a bubble.
  return second - first;
}

/**
 * Works straight in picture coordinates, with no terrain or horizon. landward gives every pixel
 * its signed distance from the waterline, and from it follow sand or water, depth, foam and the
 * end of the footprints. Boat and prints are drawn after the pixel pass, which would otherwise
 * cover them.
 */
export async function tide(p: Painting): Promise<void> {
  // Negative, so the waterline climbs to the right and the land lies at the lower right. The
  // factor 0.94 in landward turns the vertical distance into roughly the distance square to the
  // shore.
  const slope = p.pick(-0.36, -0.3, -0.24);
  const shoreAt = p.pick(0.68, 0.68, 0.7) * p.height;
  /** Units from the waterline, positive on land. */
  const landward = (x: number, y: number) =>
    (y - shoreAt - slope * (x - p.width / 2)) * 0.94 +
    70 * noise(x / 330 + 1.2, 0.3) +
    22 * noise(x / 120 + 5, y / 400);
  const water = p.by(
    ramp(
      [0, ok(0.935, 0.03, 170)],
      [0.12, ok(0.88, 0.06, 185)],
      [0.4, ok(0.8, 0.085, 196)],
      [1, ok(0.7, 0.095, 212)],
    ),
    ramp(
      [0, ok(0.36, 0.045, 200)],
      [0.12, ok(0.3, 0.055, 205)],
      [0.4, ok(0.21, 0.05, 215)],
      [1, ok(0.12, 0.04, 232)],
    ),
  );
  const sand = p.by(
    ramp([0, ok(0.82, 0.045, 75)], [0.35, ok(0.895, 0.045, 80)], [1, ok(0.94, 0.035, 82)]),
    ramp([0, ok(0.2, 0.02, 250)], [0.35, ok(0.26, 0.022, 260)], [1, ok(0.32, 0.025, 270)]),
  );
  const foam = p.by(ok(0.99, 0.008, 170), ok(0.52, 0.065, 200));
  // Where each front lies on the scale of landward, negative being out in the water, and how far
  // its foam trails behind. The strength falls with distance from the shore, so the outer waves
  // are only hinted at.
  const waves = [
    { at: -14, width: 90, strength: 1, seed: 1 },
    { at: -120, width: 110, strength: 0.95, seed: 5 },
    { at: -250, width: 120, strength: 0.6, seed: 9 },
    { at: -420, width: 120, strength: 0.28, seed: 14 },
  ];
  p.paint((x, y, ink) => {
    const land = landward(x, y);
    // Stretched along the shore and short across it, so the swell runs in bands parallel to the
    // waterline.
    const swell = 0.022 * rough((x + y * 0.5) / 190, (y - x * slope) / 38, 3);
    if (land > 0) {
      ink.from(sand, land / 330 + 0.08 * rough(x / 90, y / 60, 2));
      // The sine draws ripples in the sand about 31 units apart, bent by noise. They begin 60
      // units up the beach, so the wet strip by the water stays smooth.
      ink.lift(
        0.008 * rough(x / 3, y / 3, 2) +
          0.01 * Math.sin((land + 16 * noise(x / 60, y / 60)) / 5) * smooth(60, 220, land),
      );
    } else {
      // Depth is taken from the distance to the shore: 108 units out gives 0.12, the second colour
      // of the ramp.
      ink.from(water, -land / 900 + 0.04 * rough(x / 150, y / 80, 3)).lift(swell);
      // Sunlight gathers in a net on the ground where the water is shallow.
      const bend = 14 * noise(x / 40, y / 40);
      // Full on a border between bubbles and nothing from 0.12 on, which leaves only thin lines of
      // light.
      const net = smooth(0.12, 0, walls((x + bend) / 34, (y - bend) / 26));
      ink.mix(foam, net * 0.16 * smooth(-420, -40, land));
    }
    let white = 0;
    for (const { at, width, strength, seed } of waves) {
      // The front wavers with x by noise of its own seed, so no two waves run parallel. The first
      // lies so near the waterline that it may reach up onto the sand.
      const front = at + 20 * noise(x / 95 + seed, seed) + 7 * noise(x / 26, seed);
      // How far the place lies on the sea side of the front. For the front at -120, a pixel at
      // -165 is 45 behind it, before noise.
      const behind = front - land;
      // Ends early where the wave adds no foam, ahead of the two calls to walls, the costly part
      // of this loop.
      if (behind < -3 || behind > width * 1.4) continue;
      const edge = smooth(-2, 1, behind);
      // How much foam is left, 1 at the front and 0 at the end of the trail. 45 behind a front of
      // width 110 leaves about 0.45 where the noise is 0.
      const rest = clamp(1 - behind / (width * (0.75 + 0.5 * noise(x / 60 + seed * 3, seed))));
      const warp = 9 * rough(x / 30 + seed, y / 30, 2);
      const lace =
        walls((x + warp) / 17 + seed, (y + warp) / 12) + 0.5 * walls((x - warp) / 7, (y + warp) / 5.5);
      // As rest shrinks, both limits drop and only strands close to the bubble walls stay white:
      // at rest 1 they are 0.77 and 0.45, at 0.45 about 0.29 and 0.1. The foam opens from a sheet
      // into lace.
      const holes = smooth(0.75 * rest ** 1.3 + 0.02, 0.55 * rest ** 1.3 - 0.1, lace * 0.62);
      const crest = smooth(9, 2, behind);
      // The crest is solid for the first 2 units and gone at 9, so the front stays a closed line
      // whatever the lace does. The strongest wave counts, which keeps white at 1 or below.
      white = Math.max(white, edge * strength * Math.max(crest, holes * smooth(0, 0.25, rest)));
    }
    ink.mix(foam, white * p.by(0.94, 0.75));
    return 1;
  });

  await paintBoat(
    p,
    ...p.pick<[number, number]>(
      [p.width * 0.63, p.height * 0.33],
      [p.width * 0.63, p.height * 0.3],
      [p.width * 0.66, p.height * 0.2],
    ),
  );
  // Takes landward along, so the prints stop at the very waterline that was painted, noise
  // included.
  await paintFootprints(p, landward);
}

async function paintBoat(p: Painting, x: number, y: number): Promise<void> {
  // One outline for both the shadow on the sea floor and the rim, so they keep the same shape.
  const hull = 'M-30 0C-20 -10 12 -11 31 0C12 11 -20 10 -30 0Z';
  const [rim, floor, bench] = p
    .by(
      [ok(0.97, 0.02, 85), ok(0.66, 0.1, 50), ok(0.9, 0.05, 75)],
      [ok(0.6, 0.06, 70), ok(0.32, 0.06, 55), ok(0.62, 0.08, 70)],
    )
    .map(toHex);
  const lamp = p.night ? glow('g', 8, 0, 130, ok(0.87, 0.11, 72), 0.85) : '';
  const wake = toHex(p.by(ok(0.97, 0.02, 190), ok(0.5, 0.06, 200)));
  // Wake and shadow come before the hull so that it covers them. The shadow's shift lies inside
  // the turned group, so it turns with the boat; its distance from the hull makes the boat float
  // over clear ground.
  await p.draw(`<defs><filter id="s" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="2.4"/></filter></defs>
    <g transform="translate(${x} ${y}) rotate(-30) scale(1.12)">${lamp}
    <path d="M-30 -4C-60 -16 -90 -20 -124 -20M-30 4C-60 14 -92 20 -128 24" stroke="${wake}" stroke-width="2" fill="none" opacity=".35" filter="url(#s)"/>
    <path d="${hull}" transform="translate(-9 13)" fill="${toHex(p.by(ok(0.5, 0.09, 215), ok(0.03, 0.01, 230)))}" opacity=".4" filter="url(#s)"/>
    <path d="${hull}" fill="${rim}"/><path d="M-25 0C-17 -7.6 10 -8.4 25.5 0C10 8.4 -17 7.6 -25 0Z" fill="${floor}"/>
    <path d="M-13 -6.4H-9V6.4H-13ZM5 -7H9V7H5Z" fill="${bench}"/><path d="M-4 -3L17 -17M-4 3L17 17" stroke="${rim}" stroke-width="1.5"/><path d="M15 -15L22 -20L20 -22ZM15 15L22 20L20 22Z" fill="${rim}"/>
    ${p.night ? '<circle cx="8" r="3" fill="#fff0cf"/>' : ''}</g>`);
}

/** Somebody walked down to the water. */
async function paintFootprints(p: Painting, landward: (x: number, y: number) => number): Promise<void> {
  let [x, y] = p.pick([p.width * 0.86, p.height], [p.width * 0.84, p.height], [p.width * 0.6, p.height]);
  let prints = '';
  // Ends 16 units short of the waterline, or after 60 steps if the path never gets there.
  for (let step = 0; step < 60 && landward(x, y) > 16; step++) {
    // In radians with y pointing down, so -1.9 is up the picture and a little to the left. Slow
    // noise over the steps lets the path wander.
    const heading = -1.9 + 0.55 * noise(step / 9 + 2, 4);
    const side = step % 2 ? 4.6 : -4.6;
    const turn = (heading * 180) / Math.PI;
    // The sideways shift comes after the turn, so left and right feet lie on either side of the
    // path whichever way it heads. The larger ellipse is the ball of the foot, in front, and the
    // smaller one the heel.
    prints += `<g transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${turn.toFixed(0)}) translate(0 ${side})"><ellipse cx="2.4" rx="3.9" ry="2.3"/><ellipse cx="-3.6" rx="2.3" ry="1.8"/></g>`;
    // Only the middle line moves on, 16 units a step; the offset of each foot is not carried into
    // the next.
    x += 16 * Math.cos(heading);
    y += 16 * Math.sin(heading);
  }
  await p.draw(
    `<g fill="${toHex(p.by(ok(0.76, 0.05, 70), ok(0.15, 0.02, 255)))}" opacity=".6">${prints}</g>`,
  );
}
