// How soon one word finds everything that somebody has written in ten years.
import type { Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Search, 10,000 tasks and 3,700 diary entries, processor slowed four times';

const TASKS = 10_000;
/**
 * Ten years of 365 days; the 50 long ones come on top, which makes the 3,700 of the name.
 */
const ENTRIES = 3650;
const LONG_ENTRIES = 50;
const SLOWER = 4;
const REST = 700; // ms, for a page that comes or goes
const SWIPES = 6;

/** Milliseconds from a press, on Enter or on a tab, until the frame after the one in which the page shows what it found. */
const timeUntilFound = (page: Page, press: string): Promise<number> =>
  page.evaluate((pressed) => {
    // The whole surroundings of the search element are watched, as the results need not be inside
    // it.
    const pane = document.querySelector('search')!.parentElement!;
    const start = performance.now();
    return new Promise((resolve) => {
      const changes = new MutationObserver(() => {
        changes.disconnect();
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
      });
      // Must be watching before the press, since a handler may change the page before `click()`
      // returns.
      changes.observe(pane, { childList: true, subtree: true });
      // The press is made inside the page, so that the way from the test to the browser is not
      // timed. Any word but `Enter` is taken as the beginning of a tab's label.
      if (pressed === 'Enter') {
        const key = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true });
        document.querySelector('search input')!.dispatchEvent(key);
      } else document.querySelector<HTMLElement>(`[role=tab][aria-label^="${pressed}"]`)!.click();
    });
  }, press);

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    await page.evaluate((count) => window.app.addManyTasks(count), TASKS);
    await page.evaluate(
      ([short, long]) => {
        const text = '早上跑步时河边起了雾，午休绕去新房，阳光正好落在地板上。';
        // Day numbers below 1 roll back into earlier months: index 0 is 1 January 2026, index 1 is
        // 31 December 2025. So each entry has a day of its own, without gaps. The first 50 have
        // some 5,000 characters, the others about 300. Every fortieth, 93 in all, ends with the
        // sentence that the first search looks for, so a match comes only after the rest of the
        // text.
        const entries = Array.from({ length: short! + long! }, (_, index) => ({
          day: new Date(Date.UTC(2026, 0, 1 - index)).toISOString().slice(0, 10),
          content: text.repeat(index < long! ? 180 : 11) + (index % 40 === 0 ? '乐乐睡着了。' : ''),
        }));
        window.app.addDiaries(...entries);
      },
      [ENTRIES, LONG_ENTRIES],
    );
    await page.evaluate(() => window.app.openPage('HomeTab'));
    await page.getByRole('button', { name: '搜索' }).last().tap();
    // Matches only while the input has the focus. That is why the field is tapped again before the
    // second search: `fill` would otherwise wait for a focused input.
    const field = page.locator('search input:focus');
    await field.waitFor();
    await phone.slowDown(SLOWER);

    const search = async (keyword: string) => {
      // Filling in the word is not part of the time, which starts with Enter.
      await field.fill(keyword);
      return timeUntilFound(page, 'Enter');
    };
    // Has to stay the first search after the start, because its limit is twice that of the later
    // ones.
    const first = await search('乐乐');
    await sleep(REST);
    await page.locator('search input').tap();
    const common = await search('的');
    await sleep(REST);
    // Changes the tab while the word of the search before is still in force.
    const otherKind = await timeUntilFound(page, '日记');
    await page.locator('search input').tap();
    const typing = await slowestFrames(page, 'typing', () =>
      page.keyboard.type('阳光正好落在地板上', { delay: 60 }),
    );
    await page.keyboard.press('Enter');
    await sleep(REST);
    const finger = await Finger.on(page);
    const scrolling = await slowestFrames(page, 'scrolling the results', async () => {
      for (let swipe = 0; swipe < SWIPES; swipe += 1) {
        await finger.swipe({ x: 200, y: 650 }, { x: 200, y: 150 });
      }
    });
    return [
      { label: 'the first search after a start', value: first, unit: 'ms', atMost: 200 },
      { label: 'a word that is everywhere', value: common, unit: 'ms', atMost: 100 },
      { label: 'another kind', value: otherKind, unit: 'ms', atMost: 100 },
      typing,
      scrolling,
    ];
  } finally {
    await phone.close();
  }
}
