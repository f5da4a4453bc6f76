// How the card of the memory screen gives way to another one: sent away as a meteor, or turned back. One at a time; what is still
// to come is forgotten when the screen closes. Times are milliseconds.
import { wantsStillness } from '#platform/screen/motion/AnimatedValue.ts';

const EASE_NIGHT = 'cubic-bezier(0.22, 1, 0.36, 1)';
const EASE_IN_CUBIC = 'cubic-bezier(0.32, 0, 0.67, 0)';
const SMALLEST = 0.06;

interface Point {
  x: number;
  y: number;
}

export class CardFlight {
  #timers: number[] = [];
  #isBusy = false;

  /** The card shrinks to a point so far from its centre; `onGone` is the moment of the meteor, `onNext` that of another card. */
  sendAway(card: HTMLElement, { x, y }: Point, onGone: () => void, onNext: () => void): void {
    if (wantsStillness()) {
      onNext();
      return;
    }
    const point = `translate(${x}px, ${y}px) scale(${SMALLEST})`;
    this.#play([
      [0, () => move(card, { transform: ['none', point] }, 260, EASE_IN_CUBIC)],
      [
        260,
        () => {
          move(card, { opacity: [1, 0] }, 90);
          onGone();
        },
      ],
      [
        900,
        () => {
          onNext();
          comeIn(card, 0.94, 380);
        },
      ],
      [1280, () => {}],
    ]);
  }

  turnBack(card: HTMLElement, onNext: () => void): void {
    if (wantsStillness()) {
      onNext();
      return;
    }
    this.#play([
      [0, () => move(card, { opacity: [1, 0], transform: ['none', 'scale(0.97)'] }, 180)],
      [
        180,
        () => {
          onNext();
          comeIn(card, 0.97, 220);
        },
      ],
      [400, () => {}],
    ]);
  }

  /** The whole screen goes. Nothing else happens any more. */
  leave(content: HTMLElement, onGone: () => void): void {
    this.end();
    this.#play([
      [0, () => move(content, { opacity: [1, 0], transform: ['none', 'translateY(10px)'] }, 160)],
      [160, onGone],
      // Until the screen has gone.
      [1000, () => {}],
    ]);
  }

  end(): void {
    for (const timer of this.#timers) clearTimeout(timer);
    this.#isBusy = false;
  }

  #play(steps: readonly (readonly [at: number, step: () => void])[]): void {
    if (this.#isBusy) return;
    this.#isBusy = true;
    const last = steps.length - 1;
    this.#timers = steps.map(([at, step], index) =>
      window.setTimeout(() => {
        step();
        if (index === last) this.#isBusy = false;
      }, at),
    );
  }
}

/** What has moved stays where it is. */
const move = (
  element: HTMLElement,
  frames: PropertyIndexedKeyframes,
  duration: number,
  easing = EASE_NIGHT,
) => element.animate(frames, { duration, easing, fill: 'forwards' });

function comeIn(card: HTMLElement, scale: number, duration: number): void {
  for (const animation of card.getAnimations()) animation.cancel();
  card.animate({ opacity: [0, 1], transform: [`scale(${scale})`, 'none'] }, { duration, easing: EASE_NIGHT });
}
