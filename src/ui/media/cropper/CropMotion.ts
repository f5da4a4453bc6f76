// A picture that two fingers move and zoom under the crop frame. It gives beyond its bounds and springs back.
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import {
  clampNum,
  coverFrame,
  getLimits,
  getSourceRect,
  MAX_SCALE,
  MIN_SCALE,
  type Rect,
  rubberBandScale,
  rubberBandTranslate,
} from './cropGeometry.ts';

const SPRING = { mass: 0.4, damping: 18, stiffness: 200 };

interface CropMove {
  dx: number;
  dy: number;
  /** Above 1 the fingers went apart; 1 for a single finger. */
  scaleBy: number;
}

export class CropMotion {
  /** What is shown: the picture's centre as seen from the frame's, and its zoom. */
  readonly x = new AnimatedValue(0);
  readonly y = new AnimatedValue(0);
  readonly scale = new AnimatedValue(MIN_SCALE);
  /** What the fingers ask for. */
  #wanted = { x: 0, y: 0, scale: MIN_SCALE };
  #isBeyondLimit = false;
  readonly #picture: Size;
  readonly #frame: Size;
  readonly #onLimit: () => void;

  /** `onLimit` is called each time the zoom leaves its limits. */
  constructor(picture: Size, frame: Size, onLimit: () => void) {
    this.#picture = picture;
    this.#frame = frame;
    this.#onLimit = onLimit;
  }

  move({ dx, dy, scaleBy }: CropMove): void {
    const wanted = this.#wanted;
    wanted.x += dx;
    wanted.y += dy;
    if (scaleBy !== 1) {
      this.#zoom(scaleBy);
      return;
    }
    const limits = this.#limits(this.scale.get());
    this.x.set(rubberBandTranslate(wanted.x, limits.x));
    this.y.set(rubberBandTranslate(wanted.y, limits.y));
  }

  release(): void {
    const scale = clampNum(this.#wanted.scale, MIN_SCALE, MAX_SCALE);
    this.#wanted = { ...this.#within(scale, this.#wanted), scale };
    this.#isBeyondLimit = false;
    void this.scale.spring(scale, SPRING);
    void this.x.spring(this.#wanted.x, SPRING);
    void this.y.spring(this.#wanted.y, SPRING);
  }

  /** What lies under the frame at this moment, in the picture's own pixels. */
  getSourceRect(): Rect {
    const scale = clampNum(this.scale.get(), MIN_SCALE, MAX_SCALE);
    const offset = this.#within(scale, { x: this.x.get(), y: this.y.get() });
    return getSourceRect(this.#picture, this.#frame, scale, offset);
  }

  /** The zoom acts about the picture's centre. While it changes, the picture keeps to its bounds. */
  #zoom(scaleBy: number): void {
    const wanted = this.#wanted;
    wanted.scale *= scaleBy;
    const isBeyondLimit = wanted.scale < MIN_SCALE || wanted.scale > MAX_SCALE;
    if (isBeyondLimit && !this.#isBeyondLimit) this.#onLimit();
    this.#isBeyondLimit = isBeyondLimit;
    const scale = rubberBandScale(wanted.scale, MIN_SCALE, MAX_SCALE);
    Object.assign(wanted, this.#within(scale, wanted));
    this.scale.set(scale);
    this.x.set(wanted.x);
    this.y.set(wanted.y);
  }

  #limits(scale: number) {
    return getLimits(coverFrame(this.#picture, this.#frame), this.#frame, scale);
  }

  #within(scale: number, { x, y }: { x: number; y: number }) {
    const limits = this.#limits(scale);
    return { x: clampNum(x, -limits.x, limits.x), y: clampNum(y, -limits.y, limits.y) };
  }
}
