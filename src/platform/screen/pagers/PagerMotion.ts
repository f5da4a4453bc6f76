// Where a row of pages stands: between pages under the finger, else on one of them. Positions are in pages.
import { AnimatedValue, type RunEnd } from '#platform/screen/motion/AnimatedValue.ts';

const SPRING = { stiffness: 200, damping: 20, mass: 0.4 };
/** A released row goes to the page nearest to where it would be after this many seconds. */
const FLING_AHEAD = 0.15;

export class PagerMotion {
  readonly position: AnimatedValue;
  /** The page on which the row rests, or to which it moves. */
  target: number;
  #first = -Infinity;
  #last = Infinity;
  #grabbedAt = 0;

  constructor(page = 0) {
    this.position = new AnimatedValue(page);
    this.target = page;
  }

  /** Until this is called the row goes on for ever, both ways. */
  setEnds(first: number, last: number): void {
    this.#first = first;
    this.#last = last;
  }

  /** "interrupted" when a finger or another call came first. */
  turnTo(page: number, velocity?: number): Promise<RunEnd> {
    this.target = this.limit(page);
    return this.position.spring(this.target, { ...SPRING, velocity });
  }

  /** Stands on the page at once, however far away that is. */
  jumpTo(page: number): void {
    this.target = this.limit(page);
    this.position.set(this.target);
  }

  grab(): void {
    this.position.stop();
    this.#grabbedAt = this.position.get();
  }

  /** Whether a finger that travels so far would move the row. */
  canDrag(travel: number): boolean {
    const position = this.position.get();
    return this.limit(position - travel) !== position;
  }

  drag(travel: number): void {
    this.position.set(this.limit(this.#grabbedAt - travel));
  }

  /** However fast the finger was, it turns one page. */
  release(velocity: number): Promise<RunEnd> {
    const travel = this.position.get() - this.#grabbedAt - velocity * FLING_AHEAD;
    // A finger that comes while the row still moves, and drives it on, means the page after the one that is on its way.
    const goesOn = travel * (this.target - this.#grabbedAt) > 0;
    const from = goesOn ? this.target : this.#grabbedAt;
    const start = Math.round(from);
    return this.turnTo(Math.min(start + 1, Math.max(start - 1, Math.round(from + travel))), -velocity);
  }

  protected limit(position: number): number {
    return Math.min(this.#last, Math.max(this.#first, position));
  }
}
