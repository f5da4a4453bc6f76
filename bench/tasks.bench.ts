// What the task views cost on a phone that is four times slower than this machine, and how their queries grow.
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from '../scripts/findChromium.ts';
import type { Figure } from './Figure.ts';
import { median } from './tools/median.ts';
import { servePage } from './tools/servePage.ts';

export const name = 'Task views, 10,000 tasks and 200 series, processor slowed four times';

const SLOWER = 4;
const ROUNDS = 15;

export async function run(): Promise<Figure[]> {
  const served = await servePage(join(import.meta.dirname, 'tasks', 'viewsPage.ts'));
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking'],
  });
  try {
    const page = await browser.newPage();
    page.on('pageerror', (error) => console.log('  page:', error));
    await page.goto(served.url);
    await page.waitForFunction(() => 'turnMonth' in globalThis);
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    const measure = async (action: () => number | Promise<number>) => {
      const times: number[] = [];
      // oxlint-disable-next-line no-await-in-loop
      while (times.length < ROUNDS) times.push(await page.evaluate(action));
      console.log(times.map((t) => t.toFixed(1)).join(' '));
      return median(times);
    };
    return [
      {
        label: 'a status change, all views live',
        value: await measure(() => globalThis.changeStatus()),
        unit: 'ms',
        atMost: 16,
      },
      { label: 'a new month', value: await measure(() => globalThis.turnMonth()), unit: 'ms', atMost: 50 },
    ];
  } finally {
    await browser.close();
    await served.close();
  }
}
