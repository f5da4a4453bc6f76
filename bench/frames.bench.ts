// How evenly the screen follows a finger on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import { Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { rub } from './tools/rub.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

/**
 * Opens two screens one after the other and records the frames while a finger is rubbed between
 * two points, vertically on a sheet and horizontally on a pager.
 */
export const name = 'Frames under a finger, processor slowed four times';

const SLOWER = 4;

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('screen');
  const { page, server } = phone;
  try {
    const finger = await Finger.on(page);
    const open = async (button: string) => {
      // Loading anew gives each screen a fresh start. The pause after the tap keeps the opening
      // itself out of the recorded frames.
      await page.goto(server.url);
      await page.getByRole('button', { name: button, exact: true }).tap();
      await sleep(1000);
    };
    // Comes before both openings, so the pause in open() has to suffice for a slowed one.
    await phone.slowDown(SLOWER);

    await open('Long sheet');
    const low = { x: 200, y: 450 };
    const sheet = await slowestFrames(page, 'dragging a sheet', () => rub(finger, low, { x: 200, y: 110 }));

    await open('Pager');
    const right = { x: 360, y: 200 };
    const pager = await slowestFrames(page, 'turning a pager', () => rub(finger, right, { x: 20, y: 200 }));
    return [sheet, pager];
  } finally {
    await phone.close();
  }
}
