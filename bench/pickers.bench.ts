// How evenly what is chosen follows the finger on a phone that is four times slower than this machine.
import type { Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { countRenders } from './tools/countRenders.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Choosing under a finger, processor slowed four times';

const SLOWER = 4;
const ROUNDS = 10;

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    const finger = await Finger.on(page);
    const renders = await countRenders(page);
    await enterApp(page, server.url);
    await openTagEditor(page);
    await phone.slowDown(SLOWER);

    const { x, y, width, height } = (await page.getByRole('slider', { name: '色相' }).boundingBox())!;
    const [from, to] = [
      { x: x + 10, y: y + 10 },
      { x: x + width - 10, y: y + height - 10 },
    ];
    await finger.down(from);
    const before = await renders();
    const colour = await slowestFrames(page, 'dragging in the colour panel of a tag', async () => {
      for (let round = 0; round < ROUNDS; round += 1) {
        // oxlint-disable-next-line no-await-in-loop
        await finger.glide(from, to);
        // oxlint-disable-next-line no-await-in-loop
        await finger.glide(to, from);
      }
    });
    const rendered = (await renders()) - before;
    await finger.up();
    return [colour, { label: 'renders meanwhile', value: rendered, unit: '', atMost: 0 }];
  } finally {
    await phone.close();
  }
}

async function openTagEditor(page: Page): Promise<void> {
  await page.getByTestId('create-task-fab').tap();
  await page.getByTestId('create-task-tag').tap();
  await page.getByRole('button', { name: '新建标签' }).tap();
  await page.getByRole('button', { name: '确定' }).tap({ trial: true });
  await sleep(500);
}
