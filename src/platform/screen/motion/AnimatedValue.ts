// A number outside React that a finger sets and a spring or a timed run moves. Whoever draws it subscribes.

export type RunEnd = 'finished' | 'interrupted';

interface SpringOptions {
  stiffness?: number;
  damping?: number;
  mass?: number;
  /** Units per second at the start; by default the value keeps the speed that it has. */
  velocity?: number;
  /** The distance from the target, in the value's unit, that counts as arrived. */
  precision?: number;
}

type Listener = (value: number, previous: number) => void;
/** The value after `seconds` more; null once it has arrived. */
type Step = (seconds: number) => number | null;

const LONGEST_FRAME = 0.064; // seconds; after a blocked moment the value goes on where it was instead of jumping
const SPRING_STEP = 0.001;

const easeOut = (progress: number) => 1 - (1 - progress) ** 3;

export class AnimatedValue {
  /** Units per second while an animation runs, else 0. */
  velocity = 0;
  #value: number;
  #listeners = new Set<Listener>();
  #frame = 0;
  #endRun: ((end: RunEnd) => void) | null = null;

  constructor(initial: number) {
    this.#value = initial;
  }

  get(): number {
    return this.#value;
  }

  /** Ends a running animation: a finger always wins. */
  set(value: number): void {
    this.stop();
    this.#put(value);
  }

  /** Gives back the function that ends the listening. */
  subscribe(listener: Listener): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  stop(): void {
    cancelAnimationFrame(this.#frame);
    this.velocity = 0;
    const endRun = this.#endRun;
    this.#endRun = null;
    endRun?.('interrupted');
  }

  timing(target: number, milliseconds: number): Promise<RunEnd> {
    const start = this.#value;
    let elapsed = 0;
    return this.#run(target, (seconds) => {
      elapsed += seconds * 1000;
      return elapsed >= milliseconds ? null : start + (target - start) * easeOut(elapsed / milliseconds);
    });
  }

  spring(target: number, options: SpringOptions = {}): Promise<RunEnd> {
    const { stiffness = 300, damping = 30, mass = 1, precision = 0.001 } = options;
    const startVelocity = options.velocity ?? this.velocity;
    let velocity = startVelocity;
    let distance = this.#value - target;
    const step = (seconds: number) => {
      const count = Math.ceil(seconds / SPRING_STEP);
      for (let done = 0; done < count; done++) {
        velocity += (((-stiffness * distance - damping * velocity) / mass) * seconds) / count;
        distance += (velocity * seconds) / count;
      }
      const hasArrived = Math.abs(distance) < precision && Math.abs(velocity) < precision * 10;
      return hasArrived ? null : target + distance;
    };
    return this.#run(target, step, startVelocity);
  }

  #run(target: number, step: Step, startVelocity = 0): Promise<RunEnd> {
    this.stop();
    if (!motionAllowed()) {
      this.#put(target);
      return Promise.resolve('finished');
    }
    this.velocity = startVelocity;
    return new Promise((resolve) => {
      this.#endRun = resolve;
      let last = performance.now();
      const drawFrame = (now: number) => {
        const seconds = Math.min(LONGEST_FRAME, Math.max(SPRING_STEP, (now - last) / 1000));
        last = now;
        const next = step(seconds);
        if (next === null) {
          this.#endRun = null;
          this.velocity = 0;
          this.#put(target);
          resolve('finished');
          return;
        }
        this.#frame = requestAnimationFrame(drawFrame);
        this.velocity = (next - this.#value) / seconds;
        this.#put(next);
      };
      this.#frame = requestAnimationFrame(drawFrame);
    });
  }

  #put(value: number): void {
    const previous = this.#value;
    if (value === previous) return;
    this.#value = value;
    for (const listener of this.#listeners) listener(value, previous);
  }
}

/** Whether movement should be shown at all: not on a page that nobody sees either. */
const motionAllowed = (): boolean => document.visibilityState === 'visible' && !wantsStillness();

/** The user has asked the system for less movement. */
export const wantsStillness = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches;
