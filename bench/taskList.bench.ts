// How a long task list follows the finger on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import { Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Task list, 2,000 tasks, processor slowed four times';

const TASKS = 2000;
const SLOWER = 4;
const LONG_PRESS = 600; // ms
const GRIP = { x: 200, y: 420 };
const LOWER_EDGE = { x: 200, y: 740 };

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('tasklist');
  const { page, server } = phone;
  const finger = await Finger.on(page);
  try {
    await page.goto(`${server.url}/?count=${TASKS}`);
    await page.getByTestId('task-row').first().waitFor();
    await phone.slowDown(SLOWER);
    const figures: Figure[] = [];

    await finger.down(GRIP);
    // The finger rests until the press counts as a long one, so the task is already lifted when
    // recording starts.
    await sleep(LONG_PRESS);
    // Read after the lifting, so that rows drawn for it do not count. From here until the drag has
    // been recorded, not one row may be drawn.
    const before = await page.evaluate(() => globalThis.rowsDrawn);
    figures.push(
      await slowestFrames(page, 'dragging a task', async () => {
        for (const y of [600, 250, 620, 230, 420]) {
          await finger.glide(GRIP, { x: 200, y });
        }
      }),
    );
    const drawn = (await page.evaluate(() => globalThis.rowsDrawn)) - before;
    figures.push({ label: 'rows drawn anew meanwhile', value: drawn, unit: '', atMost: 0 });

    // The same finger is still down. It now rests at the lower edge, and the list moves by itself
    // for the three seconds recorded.
    await finger.move(LOWER_EDGE);
    figures.push(await slowestFrames(page, 'the list scrolling under the task', () => sleep(3000)));
    // The drag has to end before the swipes, which would otherwise not scroll a list at rest.
    await finger.up();

    figures.push(
      await slowestFrames(page, 'scrolling', async () => {
        for (let swipe = 0; swipe < 5; swipe += 1) {
          await finger.swipe({ x: 200, y: 650 }, { x: 200, y: 150 });
          // Inside the recording, so that the frames in which the list runs on after the finger
          // has left count too.
          await sleep(400);
        }
      }),
    );
    return figures;
  } finally {
    await phone.close();
  }
}
