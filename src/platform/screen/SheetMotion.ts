// What a sheet does, without drawing it: it opens, rests at one of its stops, follows the finger and goes away.
// Every event comes from where the sheet really is.
import { AnimatedValue } from './motion/AnimatedValue.ts';
import { panelSpring } from './panelSpring.ts';
import { sheetStack } from './sheetStack.ts';
import type { Watched } from './Watched.ts';

export interface SheetEvents {
  /** The sheet comes to the front: when it opens, and when a sheet over it has gone. */
  onWillFocus?: () => void;
  onDidFocus?: () => void;
  /** It rests for the first time since it opened, at the detent of this index. */
  onDidPresent?: (index: number) => void;
  onDidDismiss?: () => void;
}

/** mounting: its content is being drawn and has no height yet. */
type SheetPhase = 'hidden' | 'mounting' | 'opening' | 'presented' | 'leaving';

/** Pixels from its place at which a sheet rests. The last two take as long as a third of the way, and the keyboard waits. */
const PRECISION = 2;
/** A released sheet goes to the stop nearest to where it would be after this many seconds. */
const FLING_AHEAD = 0.2;

export class SheetMotion {
  /** Pixels of the sheet that stand above the window's lower edge. */
  readonly visible = new AnimatedValue(0);
  readonly phase: Watched<SheetPhase> = {
    current: () => this.#phase,
    subscribe: (listener) => {
      this.#phaseListeners.add(listener);
      return () => this.#phaseListeners.delete(listener);
    },
  };
  #phase: SheetPhase = 'hidden';
  #phaseListeners = new Set<(phase: SheetPhase) => void>();
  #events: SheetEvents = {};
  #rested = Promise.withResolvers<void>();
  #gone = Promise.withResolvers<void>();
  #stops: readonly number[] = [0];
  #index = 0;
  #grabbedAt: number | null = null;

  reportTo(events: SheetEvents): void {
    this.#events = events;
  }

  get highest(): number {
    return Math.max(...this.#stops);
  }

  get lowest(): number {
    return Math.min(...this.#stops);
  }

  /** Done when the sheet rests at the detent of this index, or has gone again. */
  async present(index = 0): Promise<void> {
    if (this.#phase === 'leaving') await this.#gone.promise;
    if (this.#phase === 'hidden') {
      this.#index = index;
      this.#rested = Promise.withResolvers();
      this.#gone = Promise.withResolvers();
      this.#enter('mounting');
    }
    await this.#rested.promise;
  }

  /** Done when the sheet has gone; at once when it is not open. */
  async dismiss(): Promise<void> {
    if (this.#phase === 'hidden') return;
    if (this.#phase === 'mounting') this.#disappear();
    else if (this.#phase !== 'leaving') this.#leave();
    await this.#gone.promise;
  }

  /** The heights of the detents, in their order. An open sheet moves on to its detent's new height. */
  setStops(stops: readonly number[]): void {
    const isSame = stops.length === this.#stops.length && stops.every((stop, at) => stop === this.#stops[at]);
    this.#stops = stops;
    this.#index = Math.min(this.#index, stops.length - 1);
    if (this.#phase === 'mounting') {
      this.#enter('opening');
      sheetStack.add(this);
      void this.#settle();
    } else if (!isSame && this.#grabbedAt === null && this.#phase !== 'leaving') void this.#settle();
  }

  grab(): void {
    this.visible.stop();
    this.#grabbedAt = this.visible.get();
  }

  /** `travel`: the finger's way down since the grab. */
  drag(travel: number): void {
    this.visible.set(Math.min(this.highest, Math.max(0, this.#grabbedAt! - travel)));
  }

  /** `velocity` in pixels per second, downwards. */
  release(velocity: number): void {
    this.#grabbedAt = null;
    const aim = this.visible.get() - velocity * FLING_AHEAD;
    const distances = this.#stops.map((stop) => Math.abs(stop - aim));
    const nearest = Math.min(...distances);
    if (Math.abs(aim) < nearest) {
      this.#leave(-velocity);
      return;
    }
    this.#index = distances.indexOf(nearest);
    void this.#settle(-velocity);
  }

  onWillFocus(): void {
    this.#events.onWillFocus?.();
  }

  onDidFocus(): void {
    this.#events.onDidFocus?.();
  }

  /** The component that drew the sheet has gone, and the sheet with it. */
  abandon(): void {
    if (this.#phase === 'hidden') return;
    this.visible.set(0);
    this.#disappear();
  }

  #leave(velocity?: number): void {
    this.#enter('leaving');
    void this.#settle(velocity);
  }

  async #settle(velocity = this.visible.velocity): Promise<void> {
    const isLeaving = this.#phase === 'leaving';
    const target = isLeaving ? 0 : this.#stops[this.#index]!;
    const spring = isLeaving ? panelSpring.leave : panelSpring.enter;
    const end = await this.visible.spring(target, { ...spring, precision: PRECISION, velocity });
    if (end === 'interrupted') return;
    if (this.#phase === 'leaving') this.#disappear();
    else if (this.#phase === 'opening') {
      this.#enter('presented');
      this.#events.onDidPresent?.(this.#index);
      this.onDidFocus();
      this.#rested.resolve();
    }
  }

  #disappear(): void {
    const wasDrawn = this.#phase !== 'mounting';
    this.#enter('hidden');
    if (wasDrawn) {
      this.#events.onDidDismiss?.();
      sheetStack.remove(this);
    }
    this.#rested.resolve();
    this.#gone.resolve();
  }

  #enter(phase: SheetPhase): void {
    this.#phase = phase;
    for (const listener of this.#phaseListeners) listener(phase);
  }
}
