// How soon the diary of many years shows, and how evenly it scrolls.
import type { Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp, goBack } from '../e2e/tools/enterApp.ts';
import { Finger } from '../e2e/tools/touch.ts';
import { type Figure, median } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

/**
 * Gives the app one entry a day, then opens the list several times and takes the median of the
 * openings. Afterwards the list is opened once more and its frames are recorded while a finger
 * swipes through it. The rests between the steps keep the movement of one page out of the next
 * measurement.
 */
export const name = 'The diary, 3,000 entries';

const ENTRIES = 3000;
const ROUNDS = 5;
const SWIPES = 8;
const REST = 700; // ms, for a page that comes or goes

/** Milliseconds from the call that opens the list until the frame after the one in which its first entry shows. */
const openList = (page: Page): Promise<number> =>
  page.evaluate(() => {
    const start = performance.now();
    window.app.openPage('DiaryListPage');
    return new Promise((resolve) => {
      const look = () => {
        const headings = [...document.querySelectorAll('h2')];
        const isShown = headings.some(({ textContent }) => textContent.endsWith('篇'));
        // A frame callback runs before its frame is painted. The timer normally fires after that,
        // so the painting counts too.
        if (isShown) setTimeout(() => resolve(performance.now() - start));
        else requestAnimationFrame(look);
      };
      requestAnimationFrame(look);
    });
  });

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    await page.evaluate((count) => {
      const entries = Array.from({ length: count }, (_, index) => ({
        day: new Date(Date.UTC(2026, 0, 1 - index)).toISOString().slice(0, 10),
        content: '早上跑步时河边起了雾，午休绕去新房，阳光正好落在地板上。'.repeat(1 + (index % 6)),
      }));
      window.app.addDiaries(...entries);
    }, ENTRIES);
    await sleep(REST);

    const times: number[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      times.push(await openList(page));
      await sleep(REST);
      // The heading of this round has to go: if it still stood there, the next timing would end at
      // its first look.
      await goBack(page);
    }
    await openList(page);
    await sleep(REST);
    const finger = await Finger.on(page);
    const scrolling = await slowestFrames(page, 'scrolling the list', async () => {
      for (let swipe = 0; swipe < SWIPES; swipe += 1) {
        await finger.swipe({ x: 200, y: 650 }, { x: 200, y: 150 });
        await sleep(REST);
      }
    });
    return [
      { label: 'the list with its first entries', value: median(times), unit: 'ms', atMost: 300 },
      scrolling,
    ];
  } finally {
    await phone.close();
  }
}
