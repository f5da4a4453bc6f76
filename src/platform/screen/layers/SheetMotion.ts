// What a sheet does, without drawing it: it opens, rests at one of its stops, follows the finger and goes away.
// Every event comes from where the sheet really is.
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';
import type { Watched } from '#platform/screen/window/useWatched.ts';

export interface SheetEvents {
  /** The sheet comes to the front: when it opens, and when a sheet over it has gone. */
  onWillFocus?: () => void;
  onDidFocus?: () => void;
  /** It rests for the first time since it opened, at the detent of this index. */
  onDidPresent?: (index: number) => void;
  /** `byFinger`: the user pushed it down or touched the page beside it. */
  onDidDismiss?: (byFinger: boolean) => void;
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
  #leavesByFinger = false;

  reportTo(events: SheetEvents): void {
    this.#events = events;
  }

  get highest(): number {
    return Math.max(...this.#stops);
  }

  get lowest(): number {
    return Math.min(...this.#stops);
  }

  /**
   * Done when the sheet rests at its first detent, or has gone again. `fill` puts new content in place: at once, but not before old
   * content that is still on its way out has gone.
   */
  async present(fill?: () => void): Promise<void> {
    // By its own promise: who waited for the end comes before the next content.
    if (this.#phase === 'leaving') await this.dismiss();
    fill?.();
    if (this.#phase === 'hidden') {
      this.#index = 0;
      this.#leavesByFinger = false;
      this.#rested = Promise.withResolvers();
      this.#gone = Promise.withResolvers();
      this.#enter('mounting');
    }
    await this.#rested.promise;
  }

  /** Done when the sheet has gone; at once when it is not open. */
  async dismiss(byFinger = false): Promise<void> {
    if (this.#phase === 'hidden') return;
    if (this.#phase === 'mounting') this.#disappear();
    else if (this.#phase !== 'leaving') this.#leave(byFinger);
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
      this.#leave(true, -velocity);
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

  #leave(byFinger: boolean, velocity?: number): void {
    this.#leavesByFinger = byFinger;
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
      this.#events.onDidDismiss?.(this.#leavesByFinger);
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

/** The open sheets in the order in which they opened. The last one is in front. */
const sheets: SheetMotion[] = [];

const sheetStack = {
  add(sheet: SheetMotion): void {
    sheets.push(sheet);
    sheet.onWillFocus();
  },
  remove(sheet: SheetMotion): void {
    const wasInFront = sheets.at(-1) === sheet;
    sheets.splice(sheets.indexOf(sheet), 1);
    const next = sheets.at(-1);
    if (!wasInFront || next?.phase.current() !== 'presented') return;
    next.onWillFocus();
    next.onDidFocus();
  },
};

/** Sends every sheet away; done when the last one has gone. */
export async function dismissAllSheets(): Promise<void> {
  await Promise.all(sheets.map((sheet) => sheet.dismiss()));
}

/** A height at which a sheet can rest. "auto": as high as the content. Up to 1: a fraction of the window. Above 1: pixels. */
export type Detent = 'auto' | number;

/** So much of the page stays in sight above a sheet of content height: a place to touch that closes it. */
const ROOM_ABOVE_CONTENT = 40;

interface SheetRoom {
  contentHeight: number;
  windowHeight: number;
  /** The window without an open keyboard. */
  available: number;
  /** The most that the sheet's owner wants. */
  allowed: number;
}

export function heightOfDetent(detent: Detent, room: SheetRoom): number {
  const { contentHeight, windowHeight, available, allowed } = room;
  if (detent === 'auto') return Math.min(contentHeight, allowed, available - ROOM_ABOVE_CONTENT);
  return Math.min(detent <= 1 ? detent * windowHeight : detent, allowed, available);
}

/** How sheets and the drawer move by themselves. What leaves is quicker than what comes: it is in the way by then. */
export const panelSpring = {
  enter: { stiffness: 300, damping: 30, mass: 0.8 },
  leave: { stiffness: 600, damping: 44, mass: 0.8 },
};
