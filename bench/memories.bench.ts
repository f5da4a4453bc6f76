// How evenly the night sky of the memories moves on a phone that is four times slower than this machine.
import type { Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { centreOf, Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { countRenders } from './tools/countRenders.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

/**
 * Adds twenty diary entries, opens the memories and watches the sky in three situations: left
 * alone, covered by the editor, and while cards are sent away. Beside the frame times it counts
 * renders, as the difference between two readings of one running counter. That counter is set up
 * before the app is entered, and the processor is slowed only once the page has come to rest.
 */
export const name = 'Memories under a night sky, processor slowed four times';

const SLOWER = 4;
const DRAWS = 4;
/** Milliseconds: a press that counts, and what follows it until the next card rests. */
const HOLD = 600;
const FLIGHT = 1300;

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    const finger = await Finger.on(page);
    const renders = await countRenders(page);
    await enterApp(page, server.url);
    await page.evaluate(() => {
      // Days 10 to 29 have two digits and need no padding. The day also sets the length of the
      // text, from 10 to 29 repeats.
      for (let day = 10; day < 30; day++)
        window.app.addDiaries({
          day: `2025-03-${day}`,
          content: '早上跑步时河边起了雾。'.repeat(day),
          images: ['/icons/app-512.png'],
        });
      window.app.openPage('DiaryMemoryPage');
    });
    const button = page.getByRole('button', { name: /唤起流星/ });
    await button.waitFor();
    await sleep(2000);
    await phone.slowDown(SLOWER);

    const before = await renders();
    const sky = await slowestFrames(page, 'the sky by itself', () => sleep(5000));
    const atRest: Figure = {
      label: 'renders meanwhile',
      value: (await renders()) - before,
      unit: '',
      atMost: 0,
    };

    await page.getByRole('button', { name: '编辑日记' }).tap();
    await sleep(2000);
    const drawings = await countDrawings(page, () => sleep(2000));
    await page.evaluate(() => history.back());
    await sleep(2000);

    const place = await centreOf(button);
    // Read anew after the return from the editor, so that renders caused by that detour aren't
    // charged to the cards. With 4 draws, 8 more renders make 2 for each card, which is just
    // within the limit.
    const beforeDraws = await renders();
    const draws = await slowestFrames(page, 'sending a card away as a meteor', async () => {
      for (let draw = 0; draw < DRAWS; draw += 1) {
        await finger.down(place);
        await sleep(HOLD);
        await finger.up();
        await sleep(FLIGHT);
      }
    });
    // The card, then its picture once it is found on the device or the server.
    const perDraw = ((await renders()) - beforeDraws) / DRAWS;
    return [
      sky,
      atRest,
      drawings,
      draws,
      { label: 'renders for each new card', value: perDraw, unit: '', atMost: 2 },
    ];
  } finally {
    await phone.close();
  }
}

/** A sky that nobody sees must cost nothing. */
async function countDrawings(page: Page, wait: () => Promise<void>): Promise<Figure> {
  const counter = await page.evaluateHandle(() => {
    const drawings = { count: 0 };
    const clear = Object.getOwnPropertyDescriptor(CanvasRenderingContext2D.prototype, 'clearRect')!;
    // Replaced on the prototype, so that contexts which exist already are counted as well. The sky
    // is taken as drawn whenever a canvas is cleared.
    Object.defineProperty(CanvasRenderingContext2D.prototype, 'clearRect', {
      value(this: CanvasRenderingContext2D, ...area: unknown[]) {
        drawings.count += 1;
        // Passes the call on with its own context and area; without this, old drawings would stay
        // on the canvas.
        (clear.value as () => void).apply(this, area as []);
      },
    });
    // The wrapper adds to this same object, so the handle reads the count as it stands after the
    // wait.
    return drawings;
  });
  await wait();
  const value = await counter.evaluate(({ count }) => count);
  return { label: 'drawings of the sky under another page', value, unit: '', atMost: 0 };
}
