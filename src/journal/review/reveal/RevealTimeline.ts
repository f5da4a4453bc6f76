// When the reveal goes from one phase to the next, and when it taps. Between the phases all motion is the browser's own.
import { makeObservable, observable, runInAction } from 'mobx';
import type { Clock } from '#sync/run/Clock.ts';

export const RevealPhase = { REVEAL: 0, STATS: 1, SUMMARY: 2, HIGHLIGHTS: 3 } as const;
export type RevealPhase = (typeof RevealPhase)[keyof typeof RevealPhase];

/** Milliseconds. */
export const DEFAULT_REVEAL_DURATIONS = {
  /** One way of a title over the screen. */
  cycleMs: 7200,
  /** From the opening to the settle, at least. */
  minRevealMs: 4200,
  /** The titles fade and gather. */
  settleMs: 1000,
  /** The roll of one digit. */
  countMs: 1100,
  /** Between the counters. */
  countStaggerMs: 320,
  statsHoldMs: 2400,
  /** The counters move up and shrink. */
  statsShiftMs: 600,
  /** Each line of the summary. */
  summaryFadeMs: 900,
  chipFirstDelayMs: 700,
  /** Between the highlights. */
  chipStaggerMs: 200,
};
export type RevealDurations = typeof DEFAULT_REVEAL_DURATIONS;

/** Between the digits of one counter, from the right. */
export const DIGIT_STAGGER = 90;
/** What a counter of nothing but zeros waits for in place of a roll. */
const ZERO_ROLL = 200;
/** Of the settle, after which the counters come. */
const SETTLED = 0.78;
/** After the overlay starts to go. */
const CLOSED_AFTER = 80;
const SHARED_AFTER = 200;

/** From the moment that a counter shows to the end of its roll. */
export const rollTime = (value: number, { countMs }: RevealDurations): number =>
  (String(value).length - 1) * DIGIT_STAGGER + (value === 0 ? ZERO_ROLL : countMs);

interface RevealTimelineParts {
  clock: Clock;
  durations: RevealDurations;
  onTap: () => void;
  /** The titles begin to gather. */
  onSettle: () => void;
}

export class RevealTimeline {
  phase: RevealPhase = RevealPhase.REVEAL;
  isShown = true;
  readonly #parts: RevealTimelineParts;
  readonly #openedAt: number;
  #isSettling = false;
  #timers: (() => void)[] = [];

  constructor(parts: RevealTimelineParts) {
    makeObservable(this, { phase: observable, isShown: observable });
    this.#parts = parts;
    this.#openedAt = parts.clock.now();
  }

  /** There is a review to play, with counters that say `counts`. Only the first time matters. */
  settle(counts: readonly number[]): void {
    if (this.#isSettling) return;
    this.#isSettling = true;
    const { clock, durations, onTap, onSettle } = this.#parts;
    const { minRevealMs, settleMs } = durations;
    this.#after(Math.max(0, this.#openedAt + minRevealMs - clock.now()), () => {
      onTap();
      onSettle();
      this.#after(Math.round(settleMs * SETTLED), () => this.#count(counts));
    });
  }

  showHighlights(): void {
    this.#parts.onTap();
    this.#enter(RevealPhase.HIGHLIGHTS);
  }

  close(onClose: () => void): void {
    if (!this.isShown) return;
    this.stop();
    runInAction(() => {
      this.isShown = false;
    });
    this.#parts.clock.after(CLOSED_AFTER, onClose);
  }

  /** The reveal is gone by then, so nothing calls it off. */
  share(onClose: () => void, onShare: () => void): void {
    this.close(onClose);
    this.#parts.clock.after(SHARED_AFTER, onShare);
  }

  /** Calls off what is still to come. */
  stop(): void {
    for (const cancel of this.#timers) cancel();
    this.#timers = [];
  }

  #count(counts: readonly number[]): void {
    const { durations, onTap } = this.#parts;
    this.#enter(RevealPhase.STATS);
    for (const [place, value] of counts.entries()) {
      this.#after(place * durations.countStaggerMs + rollTime(value, durations), onTap);
    }
    this.#after(durations.statsHoldMs, () => {
      onTap();
      this.#enter(RevealPhase.SUMMARY);
    });
  }

  #enter(phase: RevealPhase): void {
    runInAction(() => {
      this.phase = phase;
    });
  }

  #after(milliseconds: number, callback: () => void): void {
    this.#timers.push(this.#parts.clock.after(milliseconds, callback));
  }
}
