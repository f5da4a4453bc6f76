// A finger that does not wait for the page.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Finger, Point } from '../../e2e/tools/touch.ts';

const STEP = 8; // px, sent every 8 ms: more often than the screen draws, as a phone does

/** There and back again, with a finger that is down. */
async function glideBack(finger: Finger, from: Point, to: Point): Promise<void> {
  const steps = Math.round(Math.hypot(to.x - from.x, to.y - from.y) / STEP);
  const moves: Promise<void>[] = [];
  for (let step = 1; step <= 2 * steps; step += 1) {
    const part = 1 - Math.abs(step / steps - 1);
    moves.push(finger.move({ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part }));
    await sleep(STEP);
  }
  await Promise.all(moves);
}

const ROUNDS = 5;

/** Goes down, moves there and back five times, and lets go. */
export async function rub(finger: Finger, from: Point, to: Point): Promise<void> {
  await finger.down(from);
  for (let round = 0; round < ROUNDS; round += 1) {
    await glideBack(finger, from, to);
  }
  await finger.up();
}
