// Where a wheel stands, in rows. Unlike a pager it runs on after a fling, past as many rows as it was fast.
import type { RunEnd } from '#platform/screen/motion/AnimatedValue.ts';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';

/** A released wheel goes so many seconds as far as it would at its first speed. */
const COASTING = 0.4;
/** Milliseconds. */
const SHORTEST_RUN = 160;

export class WheelMotion extends PagerMotion {
  override release(velocity: number): Promise<RunEnd> {
    const start = this.position.get();
    this.target = this.limit(Math.round(start - velocity * COASTING));
    // A timed run begins at three times its mean speed: so the wheel leaves the finger as fast as that was.
    const milliseconds = (3000 * Math.abs(this.target - start)) / Math.abs(velocity || 1);
    return this.position.timing(this.target, Math.max(SHORTEST_RUN, Math.min(milliseconds, 3000 * COASTING)));
  }
}
