// How quickly the app answers to what is done in it all day, on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { type Figure, median } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Everyday use, 10,000 tasks, processor slowed four times';

const TASKS = 10_000;
const SLOWER = 4;
const ROUNDS = 11;
const BETWEEN_KEYS = 60; // ms

/** Milliseconds until the frame after the one in which the list shows the change. */
function tickOff(): Promise<number> {
  const mark = document.querySelector<HTMLElement>('[data-testid="task-status"]')!;
  const list = mark.closest('.scroller')!;
  const start = performance.now();
  return new Promise((resolve) => {
    const changes = new MutationObserver(() => {
      changes.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
    });
    changes.observe(list, { childList: true, subtree: true, characterData: true });
    mark.click();
  });
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    await page.evaluate((count) => window.app.addManyTasks(count), TASKS);
    await page.getByTestId('task-row').first().waitFor();
    await phone.slowDown(SLOWER);

    const taps: number[] = [];
    while (taps.length < ROUNDS) {
      taps.push(await page.evaluate(tickOff));
      // The list lets one tick through every 400 ms.
      await sleep(500);
    }

    await page.getByTestId('create-task-fab').tap();
    await page.locator('[data-testid="create-task-input"]:focus').waitFor();
    await sleep(500);
    const typing = await slowestFrames(page, 'typing in the quick sheet', () =>
      page.keyboard.type('给妈妈打电话问体检结果，血压药要不要换，报告上说两周后复查', {
        delay: BETWEEN_KEYS,
      }),
    );
    return [{ label: 'a tap on a status mark', value: median(taps), unit: 'ms', atMost: 100 }, typing];
  } finally {
    await phone.close();
  }
}
