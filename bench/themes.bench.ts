// How evenly miniature screens turn and change their colours on a phone that is four times slower than this machine, and how the
// page opens that shows two of them.
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { Finger } from '../e2e/tools/touch.ts';
import { type Figure, median } from './Figure.ts';
import { countRenders } from './tools/countRenders.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { rub } from './tools/rub.ts';
import { recordFrames, slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Miniature screens, processor slowed four times; the theme page at full speed';

const SLOWER = 4;
const COLOR_CHANGES = 300;
const VISITS = 7;
/**
 * Lets the page settle before a measurement, and is also how long the opening of the theme page is
 * recorded.
 */
const REST = 1000; // ms

export async function run(): Promise<Figure[]> {
  return [...(await measureMiniatures()), await measureOpening()];
}

async function measureMiniatures(): Promise<Figure[]> {
  const phone = await openTestPage('miniatures');
  const { page, server } = phone;
  try {
    const finger = await Finger.on(page);
    // Must come before goto, since the counter is put in place by a script that runs as a page
    // loads. A reload sets it back to zero, which does no harm because measure reads it anew each
    // time.
    const renders = await countRenders(page);
    const measure = async (label: string, work: () => Promise<void>): Promise<Figure[]> => {
      // Drawing that still follows from loading ends up before the first count, not in the
      // difference.
      await sleep(REST);
      const before = await renders();
      const frames = await slowestFrames(page, label, work);
      return [frames, { label: 'renders meanwhile', value: (await renders()) - before, unit: '', atMost: 0 }];
    };
    await page.goto(server.url);
    // Comes after goto, so the first load runs at full speed.
    await phone.slowDown(SLOWER);
    const colors = await measure('a new colour in every frame, four miniatures', () =>
      page.evaluate(async (count) => {
        for (let step = 0; step < count; step++) {
          await new Promise(requestAnimationFrame);
          // Two digits of the colour follow the step: step 10 gives #3F0AEC. After 256 steps they
          // start again, but neighbouring steps always differ, so each frame has a new colour.
          window.miniatures.pick(`#3F${(step % 256).toString(16).padStart(2, '0')}EC`);
        }
      }, COLOR_CHANGES),
    );
    await page.goto(`${server.url}#ring`);
    // Going to an address that differs only after the # keeps the document, so the scripts start
    // anew only with this reload.
    await page.reload();
    // The way is 340 px, which rub divides into 43 steps; five rounds there and back make 430
    // moves.
    const turning = await measure('turning the carousel', () =>
      rub(finger, { x: 360, y: 260 }, { x: 20, y: 260 }),
    );
    return [...colors, ...turning];
  } finally {
    await phone.close();
  }
}

async function measureOpening(): Promise<Figure> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    const longest: number[] = [];
    while (longest.length < VISITS) {
      const frames = await recordFrames(page, async () => {
        await page.evaluate(() => window.app.openPage('SetThemePage'));
        await sleep(REST);
      });
      // The frames come sorted from the shortest to the longest, so the last is the longest.
      longest.push(frames.at(-1)!);
      // Goes back outside the recording, so that the next visit opens the page again.
      await page.evaluate(() => window.app.openPage('HomeTab'));
      await sleep(REST);
    }
    return {
      label: 'the longest frame while the theme page opens',
      value: median(longest),
      unit: 'ms',
      atMost: 50,
    };
  } finally {
    await phone.close();
  }
}
