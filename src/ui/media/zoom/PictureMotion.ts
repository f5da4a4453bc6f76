// A picture that fingers move and zoom in a frame. It gives beyond its bounds and springs back.
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import {
  clampNum,
  coverFrame,
  getLimits,
  MAX_SCALE,
  MIN_SCALE,
  type Offset,
  rubberBandScale,
  rubberBandTranslate,
} from './geometry.ts';

const SPRING = { mass: 0.4, damping: 18, stiffness: 200 };

interface PictureMove {
  dx: number;
  dy: number;
  /** Above 1 the fingers went apart; 1 for a single finger. */
  scaleBy: number;
  /** The place that stays where it is during a zoom, as seen from the frame's centre; absent: the picture's own centre. */
  about?: Offset;
}

interface Place extends Offset {
  scale: number;
}

export class PictureMotion {
  /** What is shown: the picture's centre as seen from the frame's, and its zoom. */
  readonly x = new AnimatedValue(0);
  readonly y = new AnimatedValue(0);
  readonly scale = new AnimatedValue(MIN_SCALE);
  /** What the fingers ask for. */
  #wanted: Place = { x: 0, y: 0, scale: MIN_SCALE };
  #isBeyondLimit = false;
  /** Of the zoom that stays when the fingers are gone. A long picture may fill the frame, however narrow it is at first. */
  readonly mostScale: number;
  readonly #size: Size;
  readonly #frame: Size;
  readonly #onLimit: (() => void) | undefined;

  /** `size`: the picture's at zoom 1. `onLimit` is called each time the zoom leaves its limits. */
  constructor(size: Size, frame: Size, onLimit?: () => void) {
    this.#size = size;
    this.#frame = frame;
    this.#onLimit = onLimit;
    this.mostScale = Math.max(MAX_SCALE, coverFrame(size, frame).width / size.width);
  }

  /** Any of the values has changed. Gives back the function that ends the listening. */
  subscribe(listener: () => void): () => void {
    const ends = [this.x, this.y, this.scale].map((value) => value.subscribe(listener));
    return () => {
      for (const end of ends) end();
    };
  }

  get wantedScale(): number {
    return this.#wanted.scale;
  }

  move({ dx, dy, scaleBy, about }: PictureMove): void {
    const wanted = this.#wanted;
    this.#wanted = { ...wanted, x: wanted.x + dx, y: wanted.y + dy };
    if (scaleBy !== 1) {
      this.#zoom(scaleBy, about);
      return;
    }
    const limits = getLimits(this.#size, this.#frame, this.scale.get());
    this.x.set(rubberBandTranslate(this.#wanted.x, limits.x));
    this.y.set(rubberBandTranslate(this.#wanted.y, limits.y));
  }

  /** The fingers have gone. */
  release(): void {
    this.#isBeyondLimit = false;
    this.#settle(this.#wanted);
  }

  /** Glides there. */
  zoomTo(scale: number, about: Offset): void {
    this.#settle(zoomAbout(this.#wanted, scale / this.#wanted.scale, about));
  }

  /** What is shown at this moment, without what gives. */
  getPlace(): Place {
    return this.#within({ x: this.x.get(), y: this.y.get(), scale: this.scale.get() });
  }

  /** While the zoom changes, the picture keeps to its bounds. */
  #zoom(scaleBy: number, about: Offset = this.#wanted): void {
    const wanted = zoomAbout(this.#wanted, scaleBy, about);
    const isBeyondLimit = wanted.scale < MIN_SCALE || wanted.scale > this.mostScale;
    if (isBeyondLimit && !this.#isBeyondLimit) this.#onLimit?.();
    this.#isBeyondLimit = isBeyondLimit;
    const scale = rubberBandScale(wanted.scale, MIN_SCALE, this.mostScale);
    this.#wanted = { ...this.#bounded(wanted, scale), scale: wanted.scale };
    this.scale.set(scale);
    this.x.set(this.#wanted.x);
    this.y.set(this.#wanted.y);
  }

  #settle(place: Place): void {
    this.#wanted = this.#within(place);
    void this.scale.spring(this.#wanted.scale, SPRING);
    void this.x.spring(this.#wanted.x, SPRING);
    void this.y.spring(this.#wanted.y, SPRING);
  }

  #within(place: Place): Place {
    const scale = clampNum(place.scale, MIN_SCALE, this.mostScale);
    return { ...this.#bounded(place, scale), scale };
  }

  #bounded({ x, y }: Offset, scale: number): Offset {
    const limits = getLimits(this.#size, this.#frame, scale);
    return { x: clampNum(x, -limits.x, limits.x), y: clampNum(y, -limits.y, limits.y) };
  }
}

const zoomAbout = ({ x, y, scale }: Place, scaleBy: number, about: Offset): Place => ({
  x: about.x + (x - about.x) * scaleBy,
  y: about.y + (y - about.y) * scaleBy,
  scale: scale * scaleBy,
});
