// How evenly a phone that is four times slower than this machine moves a drawer with as many lists as there may be.
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp, pullDrawer } from '../e2e/tools/enterApp.ts';
import { centreOf, Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'The drawer, 99 lists, processor slowed four times';

const LISTS = 99;
const SLOWER = 4;
const ROUNDS = 5;
/** Milliseconds, for a drawer that comes to rest and for a long press. */
const REST = 700;

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    const finger = await Finger.on(page);
    await page.evaluate((count) => {
      for (let index = 0; index < count; index += 1) window.app.addList(`清单 ${index}`);
    }, LISTS);
    await sleep(REST);
    await phone.slowDown(SLOWER);

    const opening = await slowestFrames(page, 'opening and closing it', async () => {
      for (let round = 0; round < ROUNDS; round += 1) {
        await pullDrawer(finger);
        await sleep(REST);
        await finger.swipe({ x: 260, y: 100 }, { x: 20, y: 100 });
        await sleep(REST);
      }
    });
    await pullDrawer(finger);
    await sleep(REST);
    const row = await centreOf(page.getByRole('button', { name: '清单 1', exact: true }));
    const far = { x: row.x, y: row.y + 200 };
    await finger.down(row);
    await sleep(REST);
    const dragging = await slowestFrames(page, 'dragging a list', async () => {
      for (let round = 0; round < ROUNDS; round += 1) {
        await finger.glide(row, far);
        await finger.glide(far, row);
      }
    });
    await finger.up();
    return [opening, dragging];
  } finally {
    await phone.close();
  }
}
