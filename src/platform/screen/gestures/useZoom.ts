// Two fingers that spread, close and carry something, and one that only carries it: for pictures. A mouse zooms by its wheel.
import { type RefObject, useEffect, useEffectEvent } from 'react';
import { contestOver } from './usePan.ts';

/** The handlers are always those of the latest render. */
export function useZoom(ref: RefObject<HTMLElement | null>, zoom: Zoom): void {
  const latestZoom = useEffectEvent(() => zoom);
  useEffect(() => {
    const element = ref.current;
    if (!element) return undefined;
    const recogniser = new ZoomRecogniser(element, () => latestZoom());
    return () => recogniser.detach();
  }, [ref]);
}

/** What happened since the last event. */
interface ZoomChange {
  /** Travel of the finger, or of the middle between two. */
  readonly dx: number;
  readonly dy: number;
  /** Above 1 the fingers went apart; 1 for a single finger. */
  readonly scaleBy: number;
  /** The middle, in the window. */
  readonly x: number;
  readonly y: number;
}

interface Zoom {
  /** May a single finger carry it? If not, the gestures around it get that finger. */
  acceptsOneFinger?: () => boolean;
  /** The wheel zooms. */
  acceptsWheel?: boolean;
  onStart?: () => void;
  onMove: (change: ZoomChange) => void;
  onEnd?: () => void;
}

interface Grip {
  x: number;
  y: number;
  /** Between the fingers; 0 for one. */
  spread: number;
}

const SLOP = 5;
/** Pixels of the wheel that make something 2.7 times as large; one notch is about 100. */
const WHEEL_TRAVEL = 500;
/** The same for two fingers on a trackpad, which come as a wheel with Ctrl. */
const TRACKPAD_TRAVEL = 100;
/** Milliseconds without the wheel after which it has come to rest. */
const WHEEL_REST = 150;

class ZoomRecogniser {
  readonly #element: HTMLElement;
  readonly #latestZoom: () => Zoom;
  readonly #fingers = new Map<number, PointerEvent>();
  #firstDown: PointerEvent | null = null;
  #grip: Grip = { x: 0, y: 0, spread: 0 };
  #isActive = false;
  #wheelTimer = 0;

  constructor(element: HTMLElement, latestZoom: () => Zoom) {
    this.#element = element;
    this.#latestZoom = latestZoom;
    element.style.touchAction = 'none';
    element.addEventListener('pointerdown', this.#onDown);
    element.addEventListener('wheel', this.#onWheel, { passive: false });
  }

  detach(): void {
    this.#element.removeEventListener('pointerdown', this.#onDown);
    this.#element.removeEventListener('wheel', this.#onWheel);
    clearTimeout(this.#wheelTimer);
    this.#fingers.clear();
    this.#end();
  }

  #onDown = (event: PointerEvent) => {
    if (event.button !== 0 || this.#fingers.size === 2) return;
    this.#fingers.set(event.pointerId, event);
    this.#grip = this.#measure();
    if (this.#fingers.size === 2) {
      this.#begin();
      return;
    }
    this.#firstDown = event;
    addEventListener('pointermove', this.#onMove);
    addEventListener('pointerup', this.#onUp);
    addEventListener('pointercancel', this.#onUp);
  };

  #onMove = (event: PointerEvent) => {
    if (!this.#fingers.has(event.pointerId)) return;
    this.#fingers.set(event.pointerId, event);
    const before = this.#grip;
    const now = this.#measure();
    const hasMoved = Math.hypot(now.x - before.x, now.y - before.y) > SLOP;
    if (!this.#isActive && hasMoved && this.#latestZoom().acceptsOneFinger?.() !== false) this.#begin();
    if (!this.#isActive) return;
    this.#grip = now;
    const scaleBy = before.spread > 0 && now.spread > 0 ? now.spread / before.spread : 1;
    this.#latestZoom().onMove({ dx: now.x - before.x, dy: now.y - before.y, scaleBy, x: now.x, y: now.y });
  };

  #onUp = (event: PointerEvent) => {
    if (!this.#fingers.delete(event.pointerId)) return;
    if (this.#fingers.size === 0) this.#end();
    else this.#grip = this.#measure();
  };

  #onWheel = (event: WheelEvent) => {
    const zoom = this.#latestZoom();
    if (!zoom.acceptsWheel || this.#isActive) return;
    // With Ctrl the browser would zoom the whole page.
    event.preventDefault();
    if (this.#wheelTimer === 0) zoom.onStart?.();
    clearTimeout(this.#wheelTimer);
    const scaleBy = Math.exp(-event.deltaY / (event.ctrlKey ? TRACKPAD_TRAVEL : WHEEL_TRAVEL));
    zoom.onMove({ dx: 0, dy: 0, scaleBy, x: event.clientX, y: event.clientY });
    this.#wheelTimer = window.setTimeout(() => {
      this.#wheelTimer = 0;
      this.#latestZoom().onEnd?.();
    }, WHEEL_REST);
  };

  #begin(): void {
    const contest = contestOver(this.#firstDown!);
    if (this.#isActive || contest.owner) return;
    contest.owner = this;
    this.#isActive = true;
    this.#latestZoom().onStart?.();
  }

  #end(): void {
    removeEventListener('pointermove', this.#onMove);
    removeEventListener('pointerup', this.#onUp);
    removeEventListener('pointercancel', this.#onUp);
    const wasActive = this.#isActive;
    this.#isActive = false;
    if (wasActive) this.#latestZoom().onEnd?.();
  }

  #measure(): Grip {
    const [first, second = first] = [...this.#fingers.values()];
    return {
      x: (first!.clientX + second!.clientX) / 2,
      y: (first!.clientY + second!.clientY) / 2,
      spread: Math.hypot(first!.clientX - second!.clientX, first!.clientY - second!.clientY),
    };
  }
}
