// Hills in true perspective: a height for every place on the ground, seen by somebody who looks straight ahead.
import { Ink } from './colors.ts';
import type { Painting } from './Painting.ts';

export interface View {
  /** Where the eye is: to the side and above the ground, in the terrain's own measure. */
  x: number;
  height: number;
  /** The horizon, in units from the top, and what is straight ahead, from the left. */
  horizon: number;
  middle: number;
  /** Units that something as wide as its distance takes. */
  zoom: number;
  near: number;
  far: number;
}

/** Sets the ink for a place on the ground, `z` ahead of the eye. */
type Surface = (x: number, z: number, height: number, ink: Ink) => void;

export class Terrain {
  readonly #painting: Painting;
  readonly #view: View;
  readonly #heightAt: (x: number, z: number) => number;
  /** How far away is what each pixel shows. */
  readonly #distance: Float32Array;

  constructor(painting: Painting, view: View, heightAt: (x: number, z: number) => number) {
    this.#painting = painting;
    this.#view = view;
    this.#heightAt = heightAt;
    this.#distance = new Float32Array(painting.l.length).fill(Infinity);
  }

  /** Where something on the ground is to be drawn, and the size of a thing that is 1 high. */
  project(x: number, z: number, above = 0): { x: number; y: number; size: number } {
    const { height, horizon, middle, zoom, x: eye } = this.#view;
    const size = zoom / z;
    return {
      x: middle + (x - eye) * size,
      y: horizon + (height - this.#heightAt(x, z) - above) * size,
      size,
    };
  }

  /** What the picture shows of the ground at a distance, from the left to the right. */
  spanAt(z: number): [number, number] {
    const { middle, zoom, x } = this.#view;
    return [x - (middle / zoom) * z * 1.1, x + ((this.#painting.width - middle) / zoom) * z * 1.1];
  }

  /** How far away is what a place of the picture shows; Infinity for the sky. */
  distanceAt(x: number, y: number): number {
    const { columns, rows, scale } = this.#painting;
    const column = Math.min(columns - 1, Math.max(0, Math.floor(x * scale)));
    const row = Math.min(rows - 1, Math.max(0, Math.floor(y * scale)));
    return this.#distance[row * columns + column]!;
  }

  /** From the nearest ground to the farthest: each column of pixels is filled upwards, so nothing hidden is painted. */
  paint(surface: Surface): void {
    const { columns, rows, scale, l, a, b } = this.#painting;
    const { x: eye, height, horizon, middle, zoom, near, far } = this.#view;
    const behind = { l: l.slice(), a: a.slice(), b: b.slice() };
    const ink = new Ink();
    // Two rays for each column, or steep edges would show their steps.
    for (let ray = 0; ray < columns * 2; ray++) {
      const column = ray >> 1;
      const slope = ((ray + 0.5) / 2 / scale - middle) / zoom;
      let filled = rows;
      for (let z = near; z < far && filled > 0;) {
        const x = eye + z * slope;
        const ground = this.#heightAt(x, z);
        const top = Math.max(0, (horizon + ((height - ground) * zoom) / z) * scale);
        if (top < filled) {
          surface(x, z, ground, ink);
          for (let row = Math.ceil(filled) - 1; row >= Math.floor(top); row--) {
            const at = row * columns + column;
            const cover = (Math.min(filled, row + 1) - Math.max(top, row)) / 2;
            if (this.#distance[at] === Infinity) this.#distance[at] = z;
            l[at]! += (ink.l - behind.l[at]!) * cover;
            a[at]! += (ink.a - behind.a[at]!) * cover;
            b[at]! += (ink.b - behind.b[at]!) * cover;
          }
          filled = top;
        }
        // About half a pixel of level ground, and never past a crest.
        const level = (z * z) / (zoom * Math.max(0.2, height - ground) * scale * 2);
        z += Math.max(z * 0.0005, Math.min(level, z * 0.0016));
      }
    }
  }
}
