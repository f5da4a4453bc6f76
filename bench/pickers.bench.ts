// How evenly what is chosen follows the finger on a phone that is four times slower than this machine.
import type { Locator, Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { choose as choosePhoto, fourColours } from '../e2e/tools/photos.ts';
import { Finger, type Point } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { countRenders } from './tools/countRenders.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { rub } from './tools/rub.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Choosing under a finger, processor slowed four times';

const SLOWER = 4;

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    const finger = await Finger.on(page);
    const renders = await countRenders(page);
    // Reads the render counter right before and right after the recorded rub, so that only renders
    // during the drag count. With 12 before and 12 after, the figure is 0, the only value that
    // `atMost: 0` lets pass.
    const choose = async (label: string, from: Point, to: Point): Promise<Figure[]> => {
      const before = await renders();
      const frames = await slowestFrames(page, label, () => rub(finger, from, to));
      return [frames, { label: 'renders meanwhile', value: (await renders()) - before, unit: '', atMost: 0 }];
    };
    await enterApp(page, server.url);
    // Comes after the app is entered, so that the first load runs at full speed; all the
    // measurements below come later.
    await phone.slowDown(SLOWER);

    await openTagEditor(page);
    const tagColour = await choose(
      'dragging in the colour panel of a tag',
      ...(await cornersOf(page.getByRole('slider', { name: '色相' }))),
    );

    // Puts away what the last measurement left open. The render counter may start anew here, since
    // `choose` takes both of its readings after the reload.
    await page.reload();
    await openMainColour(page);
    const mainColour = await choose(
      'dragging the main colour of a theme, under four screens with a photo',
      ...(await cornersOf(page.getByRole('slider', { name: '饱和度' }))),
    );

    await page.reload();
    await openRepeat(page);
    const wheel = (await page.getByRole('spinbutton', { name: '间隔' }).boundingBox())!;
    // Both ends share this x, so the finger spins the wheel straight up, from its middle to 40
    // pixels below the top of the screen.
    const middle = { x: wheel.x + wheel.width / 2, y: wheel.y + wheel.height / 2 };
    const interval = await choose('spinning the interval wheel', middle, { x: middle.x, y: 40 });

    await press(page.getByRole('button', { name: '默认重复' }));
    await press(page.getByRole('button', { name: '每周工作日' }));
    const right = { x: 360, y: 440 };
    // Does without `choose`, so renders are not held to zero here: a turned month gives a figure
    // for its frames only.
    const months = await slowestFrames(page, 'turning months with a repeat', () =>
      rub(finger, right, { x: 20, y: 440 }),
    );
    return [...tagColour, ...mainColour, ...interval, months];
  } finally {
    await phone.close();
  }
}

/** Of a panel, well inside it. */
async function cornersOf(panel: Locator): Promise<[Point, Point]> {
  // A bounding box is null while the element is not visible, so the panel must be open before this
  // is called. A panel at 20, 100 that measures 300 by 200 gives the points 30, 110 and 310, 290.
  const { x, y, width, height } = (await panel.boundingBox())!;
  return [
    { x: x + 10, y: y + 10 },
    { x: x + width - 10, y: y + height - 10 },
  ];
}

async function openTagEditor(page: Page): Promise<void> {
  await press(page.getByTestId('create-task-fab'));
  await press(page.getByTestId('create-task-tag'));
  await press(page.getByRole('button', { name: '新建标签' }));
}

async function openMainColour(page: Page): Promise<void> {
  // After the reload the app has to be up again before `window.app` can be called.
  await page.getByTestId('create-task-fab').waitFor();
  await page.evaluate(() => window.app.openPage('CustomThemePage'));
  await sleep(1000);
  await choosePhoto(page, page.getByRole('button', { name: '添加背景图' }), await fourColours());
  await press(page.getByRole('button', { name: '完成裁剪' }));
  // The button for deleting appears with the photo, so the colour is not opened before the photo
  // is in place.
  await page.getByRole('button', { name: '删除背景图' }).waitFor();
  await press(page.getByRole('button', { name: /^主题色 #/ }));
}

async function openRepeat(page: Page): Promise<void> {
  await press(page.getByTestId('create-task-fab'));
  await press(page.getByTestId('create-task-time'));
  await press(page.getByRole('button', { name: '重复' }));
  await press(page.getByRole('button', { name: '自定义' }));
}

/** Resolves when what the press opens has come to rest. */
async function press(button: Locator): Promise<void> {
  await button.tap();
  // A fixed wait, because callers measure bounding boxes right afterwards, and a panel that still
  // moves would give points that the finger then misses.
  await sleep(1000);
}
