// Texts stand anywhere on the pictures. No spot as large as a small character ends up darker by day, or lighter by night, than
// they can bear: a boat pales in the haze, a lamp shines through mist.
import type { Painting } from './Painting.ts';

const DARKEST_BY_DAY = 0.685;
const LIGHTEST_BY_NIGHT = 0.5;

/** Units. */
const CHARACTER = 10;
/** Each brings what is left of a small figure half of the way. */
const ROUNDS = 6;

export function keepReadable({ l, columns, rows, scale, night }: Painting): void {
  const reach = Math.max(1, Math.round((CHARACTER * scale) / 2));
  const side = night ? 1 : -1;
  const limit = night ? LIGHTEST_BY_NIGHT : DARKEST_BY_DAY;
  for (let round = 0; round < ROUNDS; round++) {
    const excess = averageAround(l, columns, rows, reach).map((lightness) =>
      Math.max(0, side * (lightness - limit)),
    );
    const haze = averageAround(excess, columns, rows, reach);
    for (let at = 0; at < l.length; at++) l[at]! -= side * haze[at]!;
  }
}

/** Of the square that reaches so many pixels to each side. */
function averageAround(values: Float32Array, columns: number, rows: number, reach: number): Float32Array {
  const across = new Float32Array(values.length);
  const average = new Float32Array(values.length);
  for (let row = 0; row < rows; row++) averageLine(values, across, row * columns, 1, columns, reach);
  for (let column = 0; column < columns; column++) averageLine(across, average, column, columns, rows, reach);
  return average;
}

function averageLine(
  from: Float32Array,
  to: Float32Array,
  start: number,
  step: number,
  count: number,
  reach: number,
): void {
  const valueAt = (place: number) => from[start + Math.min(count - 1, Math.max(0, place)) * step]!;
  let sum = 0;
  for (let place = -reach; place <= reach; place++) sum += valueAt(place);
  for (let place = 0; place < count; place++) {
    to[start + place * step] = sum / (2 * reach + 1);
    sum += valueAt(place + reach + 1) - valueAt(place - reach);
  }
}
