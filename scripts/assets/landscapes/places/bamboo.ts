// 竹影: bamboo in the mist, paler with distance; light between the stalks, a bird.
import { type Color, Ink, lerp, ok, ramp, smooth, toHex } from '../colors.ts';
import { noise, random, rough } from '../noise.ts';
import type { Painting } from '../Painting.ts';
import { paintLight } from '../sky.ts';

/**
 * `x` is the place at half the picture's height, before the bend. `lean` is how much farther right
 * the foot stands than the top, so a negative one tilts the other way.
 */
interface Stalk {
  x: number;
  radius: number;
  lean: number;
  /** 0 far away, 1 close. */
  near: number;
  seed: number;
}

/**
 * Everything is laid over what is there already, so the order is the depth: air, light, then three
 * groves from far to near, each with its stalks, a veil of mist and its leaves, and the bird last.
 */
export async function bamboo(p: Painting): Promise<void> {
  const { width, height } = p;
  const air = p.by(
    ramp(
      [0, ok(0.86, 0.08, 135)],
      [0.35, ok(0.95, 0.05, 112)],
      [0.7, ok(0.93, 0.06, 125)],
      [1, ok(0.83, 0.09, 142)],
    ),
    ramp(
      [0, ok(0.15, 0.035, 172)],
      [0.35, ok(0.3, 0.045, 160)],
      [0.7, ok(0.24, 0.045, 165)],
      [1, ok(0.13, 0.03, 168)],
    ),
  );
  const light = { x: width * p.pick(0.62, 0.6, 0.62), y: height * p.pick(0.3, 0.3, 0.3) };
  const glow = p.by(ok(0.995, 0.035, 105), ok(0.5, 0.05, 140));
  p.paint((x, y, ink) => {
    ink.from(air, y / height + 0.06 * rough(x / 260, y / 260, 2));
    const distance = Math.hypot(x - light.x, (y - light.y) * 0.8);
    // Without the lower bound of 0 the square would grow again beyond 520. Half of the way out, at
    // 260, a quarter of the strength is left.
    ink.mix(glow, p.by(0.9, 0.6) * Math.max(0, 1 - distance / 520) ** 2);
    return 1;
  });

  paintLight(p, {
    ...light,
    radius: 62,
    color: p.by(ok(0.995, 0.025, 105), ok(0.51, 0.04, 120)),
    glow,
    reach: 300,
    strength: p.by(0.7, 0.5),
  });

  const far = p.by(ok(0.9, 0.055, 128), ok(0.285, 0.045, 163));
  const close = p.by(ok(0.66, 0.125, 140), ok(0.11, 0.03, 165));
  const shine = p.by(ok(0.93, 0.08, 118), ok(0.36, 0.05, 150));
  const mist = p.by(ok(0.965, 0.035, 112), ok(0.28, 0.042, 160));
  // Places, sizes, leans and the gaps in `paintStalk` come from this one stream, so one more draw
  // for a stalk moves all that follow.
  const next = random(31);
  // From far to near. `near` drives colour, sharpness, bend and mist alike; at 0.62 even the
  // closest stalks take only that share of the close colour.
  const groves = [
    { count: p.pick(15, 18, 28), near: 0, radius: [3, 6] },
    { count: p.pick(8, 10, 15), near: 0.3, radius: [7, 11] },
    { count: p.pick(5, 6, 8), near: 0.62, radius: [13, 19] },
  ] as const;
  // The bird's twig uses this too, so that it meets the stalk where it was really painted. With
  // `near` 0 there is no bend.
  const middleOf = ({ x, lean, near, seed }: Stalk, y: number): number =>
    x + lean * (y / height - 0.5) + 6 * near * noise(y / 500 + seed, seed);
  const stalks: Stalk[] = [];
  const paintStalk = (stalk: Stalk) => {
    const { radius, near, seed } = stalk;
    // Drawn once per stalk, outside the painting of its pixels, which all need the same gap. It is
    // 63 to 77 for the far grove.
    const gap = lerp(70, 210, near) * (0.9 + 0.2 * next());
    const soft = lerp(2.2, 0.7, near);
    p.paint((x, y, ink) => {
      const middle = middleOf(stalk, y);
      // A whole number at each joint, counted downwards: `part` is 0 just below one and nears 1
      // above the next. The seed keeps neighbours' joints from standing in rows.
      const joints = y / gap + seed * 0.37;
      const part = joints - Math.floor(joints);
      const swelling = 1 + 0.07 * smooth(0.06, 0, Math.min(part, 1 - part));
      // From -1 at the left edge to 1 at the right one, whatever the radius.
      const aside = (x - middle) / (radius * swelling);
      if (Math.abs(aside) > 1.6) return 0;
      const cover = smooth(1 + soft / radius, 1 - soft / radius, Math.abs(aside));
      // Brightest a little right of the middle; the left edge gets nothing, the right one keeps
      // some light, and that makes the stalk look round.
      const round = smooth(-1, 0.45, aside) * smooth(1.25, 0.5, aside);
      ink.set(far).mix(close, near);
      ink.mix(shine, round * lerp(0.3, 0.62, near));
      ink.lift(-0.05 * near * smooth(0.2, -0.9, aside));
      // Below each joint the stalk is powdered white, and the joint itself is a dark line between two rims.
      ink.mix(mist, 0.5 * near * smooth(0.16, 0.012, part));
      // Divided by `gap`, the line is equally thick on short and long pieces. The square of
      // `aside` lowers it towards both edges, so that it bends around the stalk.
      const line = smooth(1.6 / gap, 0.5 / gap, Math.abs(part - 0.006 - 0.01 * aside * aside));
      ink.mix(close, line * 0.6 * near).lift(-0.06 * line * near);
      ink.lift(0.018 * near * rough(aside * 2 + seed, y / 90, 3));
      return cover;
    });
  };
  for (const [grove, { count, near, radius }] of groves.entries()) {
    for (let stalk = 0; stalk < count; stalk++) {
      // Each stalk keeps to the middle 70 percent of its own strip, so two never touch by chance
      // and `x` grows from stalk to stalk.
      let place = (stalk + 0.15 + 0.7 * next()) / count;
      // The nearest ones leave the middle free.
      if (grove === 2) place = place < 0.5 ? place * 0.62 : 1 - (1 - place) * 0.5;
      // In the nearest grove the left half has been pressed into 0 to 0.31 and the right half into
      // 0.75 to 1.
      const x = place * width;
      stalks.push({
        x,
        radius: lerp(radius[0], radius[1], next()),
        lean: (next() - 0.5) * 90,
        near,
        seed: grove * 20 + stalk,
      });
      // Painted at once, since `paintStalk` draws its gap from the same stream before the next
      // stalk draws its place.
      paintStalk(stalks.at(-1)!);
    }
    // The veil covers all groves painted so far: the far one ends up under three, the nearest
    // under one. It thickens downwards and is weaker the closer the grove.
    p.paint((x, y, ink) => {
      ink.set(mist);
      const bank = rough(x / 240 + grove * 7, y / 110, 4);
      return smooth(0.2, 1, y / height + 0.35 * bank) * lerp(0.42, 0.12, near) + 0.1 * (1 - near);
    });
    await paintLeaves(p, grove, [far, close]);
    // After the middle grove, so that the closest stalks stand dark in front of the beams.
    if (grove === 1) paintBeams(p, light, glow);
  }
  const perch = height * p.pick(0.575, 0.58, 0.56);
  // The rightmost of the nearest stalks in the left 45 percent. There is one for any count here:
  // with 5 stalks the first stands at 0.105 of the width at most.
  const holder = stalks.filter(({ x, near }) => near > 0.5 && x < width * 0.45).at(-1)!;
  await paintBird(p, middleOf(holder, perch) + holder.radius * 0.7, perch);
}

/** Light that falls between the stalks. */
function paintBeams(p: Painting, { x: fromX, y: fromY }: { x: number; y: number }, color: Color): void {
  p.paint((x, y, ink) => {
    // The beams fan out from a point 120 to the right of the light and 420 above it.
    const [dx, dy] = [x - fromX - 120, y - fromY + 420];
    // Only the angle goes into the noise, so brightness stays the same along a ray and the beams
    // run straight.
    const beam = noise(Math.atan2(dx, dy) * 13 + 3, 0.4) + 0.5 * noise(Math.atan2(dx, dy) * 31, 7);
    const away = Math.hypot(dx, dy);
    ink.set(color);
    return p.by(0.5, 0.3) * smooth(0.05, 0.75, beam) * smooth(1250, 350, away) * smooth(150, 520, away);
  });
}

async function paintLeaves(p: Painting, grove: number, [far, close]: readonly [Color, Color]): Promise<void> {
  // A stream of its own for each grove: changes to the leaves leave the stalks where they are.
  const next = random(grove * 5 + 401);
  // By day they stay pale: the title of every page stands on them.
  const near = p.by([0.08, 0.24, 0.46], [0.12, 0.5, 0.95])[grove]!;
  const size = [0.55, 0.85, 1.5][grove]!;
  // Only the middle grove is sharp; the far and the nearest leaves are out of focus.
  const blur = [0.5, 0, 2.2][grove]!;
  const ink = new Ink();
  const sprays = p.pick([9, 8, 5], [10, 9, 6], [16, 13, 8])[grove]!;
  let shapes = '';
  for (let spray = 0; spray < sprays; spray++) {
    // Thick above and at the sides, thin where the light comes from.
    const x = ((spray + next()) / sprays) * p.width;
    const side = Math.abs(x / p.width - 0.5) * 2;
    // The power draws sprays upwards, and `side` lets them hang lower at the edges: with 0.2, down
    // to 7 percent of the height in the middle but 27 at the sides. The last term starts them
    // higher, partly above the picture.
    const y = p.height * (p.pick(0.2, 0.2, 0.34) * next() ** 1.3 * (0.35 + side)) - 40 * size;
    const lean = (next() - 0.5) * 1.2;
    for (let twig = 0; twig < 7; twig++) {
      const turn = lean + (next() - 0.5) * 1.7;
      const reach = (40 + 120 * next()) * size;
      const [tx, ty] = [x + Math.sin(turn) * reach, y + Math.cos(turn) * reach * 0.85];
      // One tone for a twig and all its leaves. The cap matters at night, where 0.95 * 1.1 would
      // pass 1.
      ink
        .set(far)
        .mix(close, Math.min(1, near * (0.75 + 0.35 * next())))
        .lift((next() - 0.4) * 0.05);
      const color = toHex([ink.l, ink.a, ink.b]);
      shapes += `<path d="M${x.toFixed(1)} ${y.toFixed(1)}Q${((x + tx) / 2 + 8).toFixed(1)} ${(y + (ty - y) * 0.3).toFixed(1)} ${tx.toFixed(1)} ${ty.toFixed(1)}" stroke="${color}" stroke-width="${(1.3 * size).toFixed(1)}" fill="none"/>`;
      const leaves = 3 + Math.floor(next() * 3);
      for (let leaf = 0; leaf < leaves; leaf++) {
        // Leaves spread evenly around the twig's end: three of them at -0.42, 0 and 0.42 radians,
        // before chance. They follow the twig's turn by 40 percent only, so they hang steeper than
        // it; the minus is there because a positive SVG rotation swings a hanging leaf to the
        // left.
        const angle =
          ((-turn * 0.4 + (leaf - (leaves - 1) / 2) * 0.42 + (next() - 0.5) * 0.25) * 180) / Math.PI;
        const long = (44 + 34 * next()) * size;
        const wide = 4.2 * size * (0.7 + 0.5 * next());
        const droop = (next() - 0.5) * 9 * size;
        shapes += `<path d="M0 0C${wide.toFixed(1)} ${(long * 0.2).toFixed(1)} ${(wide + droop).toFixed(1)} ${(long * 0.6).toFixed(1)} ${droop.toFixed(1)} ${long.toFixed(1)}C${(droop - wide * 0.6).toFixed(1)} ${(long * 0.6).toFixed(1)} ${(-wide).toFixed(1)} ${(long * 0.25).toFixed(1)} 0 0Z" transform="translate(${tx.toFixed(1)} ${ty.toFixed(1)}) rotate(${angle.toFixed(0)})" fill="${color}"/>`;
      }
    }
  }
  // One filter for the whole group instead of one per leaf. Both openings are closed by the same
  // tag below.
  const soft = blur
    ? `<defs><filter id="b"><feGaussianBlur stdDeviation="${blur}"/></filter></defs><g filter="url(#b)">`
    : '<g>';
  await p.draw(`${soft}${shapes}</g>`);
}

/** A tit on a twig, which grows out of a stalk at `x`. */
async function paintBird(p: Painting, x: number, y: number): Promise<void> {
  const twig = toHex(p.by(ok(0.6, 0.1, 138), ok(0.09, 0.025, 165)));
  const [white, back, cap] = p
    .by(
      [ok(0.995, 0.01, 100), ok(0.68, 0.08, 55), ok(0.36, 0.03, 160)],
      [ok(0.66, 0.02, 130), ok(0.38, 0.05, 60), ok(0.12, 0.02, 160)],
    )
    .map(toHex);
  // The twig starts at -182, which the scale makes -200.2, so the shift of 200 brings its start
  // back to `x`. Change the scale and the shift together.
  await p.draw(`<g transform="translate(${x + 200} ${y}) scale(1.1)">
    <path d="M-182 46C-110 14 -20 4 66 13" stroke="${twig}" stroke-width="2.4" fill="none" stroke-linecap="round"/>
    <path d="M66 13C80 14 96 26 104 44C86 38 72 27 66 13ZM50 11C70 0 92 0 108 9C88 16 66 17 50 11ZM58 12C64 22 64 38 56 52C50 38 50 24 58 12Z" fill="${twig}"/>
    <path d="M-5 -1L-44 11L-41 5L-9 -9Z" fill="${cap}"/><path d="M-13 -5C-14 -17 -2 -22 8 -21C17 -20 20 -12 17 -4C14 4 4 6 -3 4C-9 3 -12 0 -13 -5Z" fill="${white}"/>
    <path d="M-14 -3C-14 -14 -6 -21 4 -19C8 -13 2 -3 -9 1Z" fill="${back}"/><path d="M-1 -20C4 -25 15 -24 18 -15C13 -18 6 -19 -1 -20Z" fill="${cap}"/>
    <circle cx="12" cy="-14" r="1.35" fill="${cap}"/><path d="M18 -13.5L22.6 -11.6L18 -11Z" fill="${cap}"/><path d="M0 4V8M5 4V8" stroke="${cap}" stroke-width="1"/></g>`);
}
