// Every one-finger gesture, with finger, pen and mouse. The first to begin owns the pointer.
import { type RefObject, useEffect, useEffectEvent } from 'react';
import { isSecondHalf } from './isSecondHalf.ts';

/** The handlers are always those of the latest render, also when they change during a gesture. */
export function usePan(ref: RefObject<HTMLElement | null>, pan: Pan): void {
  const latestPan = useEffectEvent(() => pan);
  useEffect(() => {
    const element = ref.current;
    if (!element) return undefined;
    const recogniser = new Recogniser(element, () => latestPan());
    return () => recogniser.detach();
  }, [ref]);
}

export interface PanPoint {
  /** Position in the window. */
  x: number;
  y: number;
  /** Travel since the finger went down. */
  dx: number;
  dy: number;
  /** Pixels per second over the last 100 ms. */
  vx: number;
  vy: number;
}

export type PanDecision = 'begin' | 'wait' | 'giveUp';

interface Pan {
  /** Milliseconds that the finger must rest before the gesture begins; one that moves earlier scrolls the page. */
  hold?: number;
  /** How far (px) a resting finger may stray, or without `decide` how far it must travel. */
  slop?: number;
  /** Other gestures under the same finger wait until this one has begun or given up. */
  goesFirst?: boolean;
  /** May a gesture start with this touch? */
  accepts?: (down: PointerEvent) => boolean;
  /** Asked at each move until the gesture begins or gives up. Without it any travel beyond `slop` begins it. */
  decide?: (dx: number, dy: number) => PanDecision;
  /** `false` refuses the gesture: no move and no end follow. */
  onStart?: (point: PanPoint, down: PointerEvent) => boolean | void;
  onMove?: (point: PanPoint) => void;
  /** The finger was down, but the gesture never began: it went too soon or too far, or another gesture has it. */
  onGiveUp?: () => void;
  /** Follows every accepted start once; `released` is false when the system or an unmount ended the gesture. */
  onEnd?: (point: PanPoint, released: boolean) => void;
}

const DEFAULT_SLOP = 10;
const VELOCITY_WINDOW = 100; // ms

function preventDefault(event: Event): void {
  if (event.cancelable) event.preventDefault();
}

function swallow(event: Event): void {
  event.stopPropagation();
  event.preventDefault();
}

/** After a drag with the mouse the browser still sends a click to what lies under the pointer. */
function swallowNextClick(): void {
  const stop = () => removeEventListener('click', swallow, { capture: true });
  addEventListener('click', swallow, { capture: true, once: true });
  // A busy app may hear of the next press before its timer rings.
  addEventListener('pointerdown', stop, { capture: true, once: true });
  setTimeout(stop);
}

class Recogniser {
  #element: HTMLElement;
  #latestPan: () => Pan;
  #down: PointerEvent | null = null;
  #isActive = false;
  #holdTimer = 0;
  #point: PanPoint = { x: 0, y: 0, dx: 0, dy: 0, vx: 0, vy: 0 };
  #track: { time: number; x: number; y: number }[] = [];

  constructor(element: HTMLElement, latestPan: () => Pan) {
    this.#element = element;
    this.#latestPan = latestPan;
    element.addEventListener('pointerdown', this.#onDown);
    // Without a listener that is there before the touch and may say no, the browser scrolls and takes the pointer away.
    element.addEventListener('touchmove', this.#keepFromScrolling, { passive: false });
    element.addEventListener('contextmenu', this.#onContextMenu);
  }

  detach(): void {
    this.#element.removeEventListener('pointerdown', this.#onDown);
    this.#element.removeEventListener('touchmove', this.#keepFromScrolling);
    this.#element.removeEventListener('contextmenu', this.#onContextMenu);
    this.#finish(false);
  }

  #onDown = (event: PointerEvent) => {
    const pan = this.#latestPan();
    // What answers as soon as the finger is down, such as a wheel, is pressed by it.
    if (pan.hold === 0 && isSecondHalf(event)) return;
    if (this.#down || !event.isPrimary || event.button !== 0 || pan.accepts?.(event) === false) return;
    this.#down = event;
    this.#track = [];
    this.#follow(event);
    // The touched element keeps sending touch events when a list has already taken it out of the document.
    event.target?.addEventListener('touchmove', this.#keepFromScrolling, { passive: false });
    addEventListener('pointermove', this.#onMove);
    addEventListener('pointerup', this.#onUp);
    addEventListener('pointercancel', this.#onUp);
    if (pan.goesFirst) contestOver(event).first.add(this);
    if (pan.hold !== undefined) this.#holdTimer = window.setTimeout(() => this.#begin(), pan.hold);
  };

  #onMove = (event: PointerEvent) => {
    this.#beginIfHeld(event);
    if (event.pointerId !== this.#down?.pointerId) return;
    this.#follow(event);
    const pan = this.#latestPan();
    if (this.#isActive) {
      pan.onMove?.(this.#point);
      return;
    }
    const decision = this.#decide(pan);
    if (decision === 'giveUp') this.#release();
    if (decision !== 'begin') return;
    this.#begin();
    if (this.#isActive) pan.onMove?.(this.#point);
  };

  #onUp = (event: PointerEvent) => {
    const released = event.type === 'pointerup';
    if (released) this.#beginIfHeld(event);
    if (event.pointerId !== this.#down?.pointerId) return;
    this.#follow(event);
    if (this.#isActive && released) {
      event.target?.addEventListener('touchend', preventDefault, { once: true, passive: false });
      swallowNextClick();
    }
    this.#finish(released);
  };

  #decide(pan: Pan): PanDecision {
    const contest = contestOver(this.#down!);
    if (contest.owner) return 'giveUp';
    const { dx, dy } = this.#point;
    const isBeyondSlop = Math.hypot(dx, dy) > (pan.slop ?? DEFAULT_SLOP);
    if (pan.hold !== undefined) return isBeyondSlop ? 'giveUp' : 'wait';
    const decision = pan.decide ? pan.decide(dx, dy) : isBeyondSlop ? 'begin' : 'wait';
    const mustWait = contest.first.size > 0 && !contest.first.has(this);
    return decision === 'begin' && mustWait ? 'wait' : decision;
  }

  /** A busy app hears of the next event before its timer rings. What counts is how long the finger rested. */
  #beginIfHeld(event: PointerEvent): void {
    const { hold, slop = DEFAULT_SLOP } = this.#latestPan();
    if (hold === undefined || this.#isActive || event.pointerId !== this.#down?.pointerId) return;
    const { clientX, clientY, timeStamp } = this.#down;
    // Safari tells of the moves in between from 18.2 on.
    const firstBeyond = [...(event.getCoalescedEvents?.() ?? []), event].find(
      (move) => Math.hypot(move.clientX - clientX, move.clientY - clientY) > slop,
    );
    if ((firstBeyond ?? event).timeStamp - timeStamp >= hold) this.#begin();
  }

  #begin(): void {
    clearTimeout(this.#holdTimer);
    const contest = contestOver(this.#down!);
    if (contest.owner) {
      this.#release();
      return;
    }
    contest.owner = this;
    this.#isActive = true;
    if (this.#latestPan().onStart?.(this.#point, this.#down!) === false) this.#release();
  }

  #finish(released: boolean): void {
    const wasActive = this.#isActive;
    this.#release();
    if (wasActive) this.#latestPan().onEnd?.(this.#point, released);
  }

  /** Lets go of the pointer; another gesture may take it. */
  #release(): void {
    if (!this.#down) return;
    clearTimeout(this.#holdTimer);
    this.#down.target?.removeEventListener('touchmove', this.#keepFromScrolling);
    removeEventListener('pointermove', this.#onMove);
    removeEventListener('pointerup', this.#onUp);
    removeEventListener('pointercancel', this.#onUp);
    const contest = contestOver(this.#down);
    contest.first.delete(this);
    if (contest.owner === this) contest.owner = null;
    const hasBegun = this.#isActive;
    this.#down = null;
    this.#isActive = false;
    if (!hasBegun) this.#latestPan().onGiveUp?.();
  }

  #follow({ timeStamp, clientX, clientY }: PointerEvent): void {
    this.#track.push({ time: timeStamp, x: clientX, y: clientY });
    while (this.#track.length > 2 && timeStamp - this.#track[0]!.time > VELOCITY_WINDOW) this.#track.shift();
    const oldest = this.#track[0]!;
    const seconds = (timeStamp - oldest.time) / 1000;
    this.#point = {
      x: clientX,
      y: clientY,
      dx: clientX - this.#down!.clientX,
      dy: clientY - this.#down!.clientY,
      vx: seconds > 0 ? (clientX - oldest.x) / seconds : 0,
      vy: seconds > 0 ? (clientY - oldest.y) / seconds : 0,
    };
  }

  #keepFromScrolling = (event: Event) => {
    if (this.#isActive) preventDefault(event);
  };

  #onContextMenu = (event: Event) => {
    if (this.#down && this.#down.pointerType !== 'mouse') event.preventDefault();
  };
}

/** Several gestures can lie under one finger: a row in a list in a pager in a drawer. One of them gets it. */
interface Contest {
  /** The gesture that has begun; all others give up. */
  owner: object | null;
  /** Undecided gestures for which the others wait. */
  readonly first: Set<object>;
}

const contests = new WeakMap<PointerEvent, Contest>();

/** Every gesture under a finger receives the same event when the finger goes down, so that names the contest. */
export function contestOver(down: PointerEvent): Contest {
  const known = contests.get(down);
  if (known) return known;
  const contest: Contest = { owner: null, first: new Set() };
  contests.set(down, contest);
  return contest;
}
