// The night sky behind the memories: stars on one canvas that light up and twinkle, before them now and then a shooting star, and
// the meteor that a card becomes. Lengths are layout pixels, times milliseconds.
import { wantsStillness } from '#platform/screen/motion/AnimatedValue.ts';
import { crossSky } from './crossSky.ts';

/** As CSS knows "cubic-bezier(0.22, 1, 0.36, 1)". */
const easeOut = (progress: number): number => 1 - (1 - progress) ** 5;
const between0And1 = (value: number): number => Math.min(1, Math.max(0, value));

export interface StarSeed {
  x: number;
  y: number;
  r: number;
  /** How far the sky is revealed when the star begins to light up, 0 to 1. */
  igniteAt: number;
  baseOpacity: number;
  twinkleAmp: number;
  /** Radians per millisecond, and radians. */
  twinkleSpeed: number;
  twinklePhase: number;
  color: string;
  /** With a halo. */
  glow: boolean;
}

const STAR_COLORS = ['#FFFFFF', '#FFFFFF', '#FFFFFF', '#CBD9FF', '#FFE9C7'];
const STAR_COUNT = 56;

/** Another sky each time. */
export function createStarSeeds(width: number, height: number, count = STAR_COUNT): StarSeed[] {
  const random = Math.random;
  if (!width || !height) return [];
  return Array.from({ length: count }, (_, index) => {
    const glow = index % 12 === 0;
    return {
      x: random() * width,
      y: random() * height,
      r: glow ? 1.5 + 0.7 * random() : 0.55 + random(),
      igniteAt: 0.82 * random(),
      baseOpacity: glow ? 0.5 + 0.22 * random() : 0.12 + 0.38 * random(),
      twinkleAmp: glow ? 0.16 : 0.08 + 0.18 * random(),
      twinkleSpeed: 0.0006 + 0.0014 * random(),
      twinklePhase: 2 * Math.PI * random(),
      color: STAR_COLORS[Math.floor(random() * STAR_COLORS.length)]!,
      glow,
    };
  });
}

const IGNITE_SPAN = 0.14;

/** `reveal` runs from 0 to 1. */
export function starOpacity(star: StarSeed, reveal: number, time: number): number {
  const ignite = between0And1((reveal - star.igniteAt) / IGNITE_SPAN);
  const twinkle = Math.sin(time * star.twinkleSpeed + star.twinklePhase);
  return ignite * between0And1(star.baseOpacity + star.twinkleAmp * twinkle);
}

/** When the stars begin to light up, and how long it takes until all of them are lit. */
const REVEAL_DELAY = 150;
const REVEAL = 500;
export const REVEALED_AFTER = REVEAL_DELAY + REVEAL;

/** Between two drawings of lit stars: the eye sees no more steps, and one takes half a frame on a slow phone. */
const TWINKLE = 100;

const FIRST_SHOOTING_STAR = 900;

export class Sky {
  readonly #canvas: HTMLCanvasElement;
  readonly #context: CanvasRenderingContext2D;
  #width = 0;
  #height = 0;
  #stars: readonly StarSeed[] = [];
  /** Stands still while the sky does. */
  #time: number;
  #nextShootingStar: number;

  /** `time`: how long the sky has been there already. */
  constructor(canvas: HTMLCanvasElement, time = 0) {
    this.#canvas = canvas;
    this.#context = canvas.getContext('2d')!;
    this.#time = time;
    this.#nextShootingStar = time + FIRST_SHOOTING_STAR;
  }

  resize(width: number, height: number): void {
    if (width === this.#width && height === this.#height) return;
    const scale = Math.min(2, devicePixelRatio);
    Object.assign(this.#canvas, { width: width * scale, height: height * scale });
    this.#context.scale(scale, scale);
    this.#width = width;
    this.#height = height;
    this.#stars = createStarSeeds(width, height);
    this.#nextShootingStar = this.#time + FIRST_SHOOTING_STAR;
    this.#draw();
  }

  /** Gives back the function that lets the sky stand still. */
  run(): () => void {
    if (wantsStillness()) {
      this.#time = Math.max(this.#time, REVEALED_AFTER);
      this.#draw();
      return () => {};
    }
    let isRunning = true;
    let last = performance.now();
    const drawFrame = (now: number) => {
      if (!isRunning) return;
      this.#time += Math.max(0, now - last);
      last = now;
      this.#draw();
      if (this.#time >= this.#nextShootingStar) this.#sendShootingStar();
      if (this.#time < REVEALED_AFTER) requestAnimationFrame(drawFrame);
      else setTimeout(() => requestAnimationFrame(drawFrame), TWINKLE);
    };
    requestAnimationFrame(drawFrame);
    return () => {
      isRunning = false;
    };
  }

  /** A card that was sent away. */
  sendMeteor(x: number, y: number): void {
    crossSky(this.#canvas.parentElement!, {
      look: 'meteor',
      x,
      y,
      angle: (55 * Math.PI) / 180,
      distance: 0.48 * this.#height,
      duration: 640,
      easing: 'cubic-bezier(0.33, 1, 0.68, 1)',
      brightFrom: 0.12,
      brightTo: 0.75,
    });
  }

  #sendShootingStar(): void {
    crossSky(this.#canvas.parentElement!, {
      look: 'star',
      x: this.#width * (0.12 + 0.6 * Math.random()),
      y: this.#height * (0.06 + 0.2 * Math.random()),
      angle: 0.5 + 0.4 * Math.random(),
      distance: 216,
      duration: 700,
      easing: 'cubic-bezier(0.5, 1, 0.89, 1)',
      brightFrom: 0.18,
      brightTo: 0.55,
    });
    this.#nextShootingStar = this.#time + 14_000 + 8000 * Math.random();
  }

  #draw(): void {
    this.#context.clearRect(0, 0, this.#width, this.#height);
    const reveal = easeOut(between0And1((this.#time - REVEAL_DELAY) / REVEAL));
    for (const star of this.#stars) this.#drawStar(star, starOpacity(star, reveal, this.#time));
  }

  #drawStar({ x, y, r, color, glow }: StarSeed, opacity: number): void {
    if (opacity === 0) return;
    if (glow) this.#drawHalo(x, y, 3 * r, 2.2 * r, color, 0.4 * opacity);
    this.#drawDisc(x, y, r, color, opacity);
  }

  #drawDisc(x: number, y: number, radius: number, fill: string | CanvasGradient, opacity: number): void {
    const context = this.#context;
    context.globalAlpha = opacity;
    context.fillStyle = fill;
    context.beginPath();
    context.arc(x, y, radius, 0, 2 * Math.PI);
    context.fill();
  }

  /** A blurred disc. A real blur would take too long for every frame. */
  #drawHalo(x: number, y: number, radius: number, blur: number, color: string, opacity: number): void {
    const spread = Math.hypot(blur, radius / 2);
    const reach = 3 * spread;
    const gradient = this.#context.createRadialGradient(x, y, 0, x, y, reach);
    for (const stop of [0, 0.15, 0.3, 0.45, 0.6, 0.8, 1]) {
      const strength = stop === 1 ? 0 : Math.exp(-((stop * 3) ** 2) / 2);
      const alpha = Math.round(255 * strength).toString(16);
      gradient.addColorStop(stop, color + alpha.padStart(2, '0'));
    }
    const peak = 1 - Math.exp(-(radius ** 2) / (2 * blur ** 2));
    this.#drawDisc(x, y, reach, gradient, opacity * peak);
  }
}
