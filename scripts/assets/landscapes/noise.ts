// Chance without jumps: what makes a ridge, a cloud or a shore look grown. The same place always gives the same value, so that day
// and night are one drawing.

/** The same numbers, 0 to 1, for the same seed. */
export function random(seed: number): () => number {
  // Seeds stay exact only while this product is below 2 ** 53, so up to about 3.3 million; the
  // first call then wraps it to 32 bits.
  let state = seed * 2654435761;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    // Math.imul keeps the low 32 bits that a plain product of this size would round away.
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    // Unsigned and divided by 2 ** 32, the result can be 0 but not 1, so the shuffle's index below
    // stays at or under `at`.
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
}

const SIZE = 256;
/**
 * One stream feeds the slopes, the shuffle and then `heights`; one more draw in between changes
 * every landscape.
 */
const next = random(7);
const slopesX = new Float32Array(SIZE);
const slopesY = new Float32Array(SIZE);
const order = new Uint8Array(SIZE * 2);
for (let at = 0; at < SIZE; at++) {
  const angle = next() * 2 * Math.PI;
  slopesX[at] = Math.cos(angle);
  slopesY[at] = Math.sin(angle);
  order[at] = at;
}
for (let at = SIZE - 1; at > 0; at--) {
  const other = Math.floor(next() * (at + 1));
  [order[at], order[other]] = [order[other]!, order[at]!];
}
// Must follow the shuffle. Column 255 reads order[256], which equals order[0], so the pattern
// repeats after 256 without a seam.
order.copyWithin(SIZE, 0, SIZE);

const ease = (f: number) => f * f * f * (f * (f * 6 - 15) + 10);

/** About -1 to 1, in waves of length 1 to 2. */
export function noise(x: number, y: number): number {
  const [left, top] = [Math.floor(x), Math.floor(y)];
  const [fx, fy] = [x - left, y - top];
  // The mask wraps negative places too: -1 becomes 255.
  const [column, row] = [left & 255, top & 255];
  const upper = order[column]! + row;
  const lower = order[column + 1]! + row;
  const a = order[upper & 255]!;
  const b = order[lower & 255]!;
  const c = order[(upper + 1) & 255]!;
  const d = order[(lower + 1) & 255]!;
  const across = ease(fx);
  // Each corner's slope times the way from that corner, hence 0 at whole coordinates.
  const high = slopesX[a]! * fx + slopesY[a]! * fy;
  const highRight = slopesX[b]! * (fx - 1) + slopesY[b]! * fy;
  const low = slopesX[c]! * fx + slopesY[c]! * (fy - 1);
  const lowRight = slopesX[d]! * (fx - 1) + slopesY[d]! * (fy - 1);
  const first = high + (highRight - high) * across;
  const second = low + (lowRight - low) * across;
  return 1.5 * (first + (second - first) * ease(fy));
}

/** With finer and weaker copies, each turned, so that no grid shows through. */
export function rough(x: number, y: number, octaves: number, gain = 0.5): number {
  let [sum, size, total] = [0, 1, 0];
  let [px, py] = [x, y];
  for (let octave = 0; octave < octaves; octave++) {
    sum += size * noise(px, py);
    total += size;
    size *= gain;
    // Twice as fine and turned by about 37 degrees. The shift keeps the zeros at the origin from
    // falling together.
    [px, py] = [1.6 * px + 1.2 * py + 17.3, -1.2 * px + 1.6 * py + 5.1];
  }
  // Divided by the weights, the range does not grow with the octaves; with 0 octaves this is NaN.
  return sum / total;
}

/** Sharp crests between soft valleys, 0 to 1. */
export function ridged(x: number, y: number, octaves: number, gain = 0.5): number {
  let [sum, size, total] = [0, 1, 0];
  let [px, py] = [x, y];
  for (let octave = 0; octave < octaves; octave++) {
    // Crests run where the noise crosses 0; the square below thins them, so noise 0.5 gives 0.25.
    const crest = 1 - Math.abs(noise(px, py));
    sum += size * crest * crest;
    total += size;
    size *= gain;
    [px, py] = [1.6 * px + 1.2 * py + 17.3, -1.2 * px + 1.6 * py + 5.1];
  }
  return sum / total;
}

const heights = Float32Array.from({ length: SIZE }, () => next() * 2 - 1);

/** In three dimensions, -1 to 1. */
export function noise3(x: number, y: number, z: number): number {
  const [left, top, front] = [Math.floor(x), Math.floor(y), Math.floor(z)];
  const [fx, fy, fz] = [x - left, y - top, z - front];
  const [sx, sy, sz] = [fx * fx * (3 - 2 * fx), fy * fy * (3 - 2 * fy), fz * fz * (3 - 2 * fz)];
  const column = left & 255;
  const a = order[column]! + top;
  const b = order[column + 1]! + top;
  // The inner sum reaches 510 at most, which the doubled `order` still covers.
  const at = (hash: number, depth: number) => heights[order[order[hash & 255]! + (depth & 255)]!]!;
  const near = at(a, front) + (at(b, front) - at(a, front)) * sx;
  const nearLow = at(a + 1, front) + (at(b + 1, front) - at(a + 1, front)) * sx;
  const far = at(a, front + 1) + (at(b, front + 1) - at(a, front + 1)) * sx;
  const farLow = at(a + 1, front + 1) + (at(b + 1, front + 1) - at(a + 1, front + 1)) * sx;
  const first = near + (nearLow - near) * sy;
  return first + (far + (farLow - far) * sy - first) * sz;
}
