// How evenly the screen follows a finger on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import { Finger, type Point } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Frames under a finger, processor slowed four times';

const SLOWER = 4;
const ROUNDS = 5;
const STEP = 8; // px, sent every 8 ms: more often than the screen draws, as a phone does

/** A finger that does not wait for the page, there and back again. */
async function rub(finger: Finger, from: Point, to: Point): Promise<void> {
  const steps = Math.round(Math.hypot(to.x - from.x, to.y - from.y) / STEP);
  const moves: Promise<void>[] = [];
  for (let step = 1; step <= 2 * steps; step += 1) {
    const part = 1 - Math.abs(step / steps - 1);
    moves.push(finger.move({ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part }));
    // oxlint-disable-next-line no-await-in-loop
    await sleep(STEP);
  }
  await Promise.all(moves);
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('screen');
  const { page, server } = phone;
  try {
    const finger = await Finger.on(page);
    const open = async (button: string) => {
      await page.goto(server.url);
      await page.getByRole('button', { name: button, exact: true }).tap();
      await sleep(1000);
    };
    await phone.slowDown(SLOWER);

    await open('Long sheet');
    const low = { x: 200, y: 450 };
    const sheet = await slowestFrames(page, 'dragging a sheet', async () => {
      await finger.down(low);
      for (let round = 0; round < ROUNDS; round += 1) {
        // oxlint-disable-next-line no-await-in-loop
        await rub(finger, low, { x: 200, y: 110 });
      }
      await finger.up();
    });

    await open('Pager');
    const right = { x: 360, y: 200 };
    const pager = await slowestFrames(page, 'turning a pager', async () => {
      await finger.down(right);
      for (let round = 0; round < ROUNDS; round += 1) {
        // oxlint-disable-next-line no-await-in-loop
        await rub(finger, right, { x: 20, y: 200 });
      }
      await finger.up();
    });
    return [sheet, pager];
  } finally {
    await phone.close();
  }
}
