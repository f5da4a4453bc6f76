// How months, wheels and colours follow the finger on a phone that is four times slower than this machine.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Locator, Page } from '@playwright/test';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { centreOf, Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { rub } from './tools/rub.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Choosing a date and a colour, processor slowed four times';

const SLOWER = 4;
const PAUSE = 1000; // ms, until what opens has come to rest

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  const figures: Figure[] = [];
  try {
    await countRenders(page);
    await enterApp(page, server.url);
    await phone.slowDown(SLOWER);
    const finger = await Finger.on(page);
    const press = async (button: Locator) => {
      await button.tap();
      await sleep(PAUSE);
    };
    const button = (text: string) => page.getByRole('button', { name: text }).last();

    await press(page.getByTestId('create-task-fab'));
    await press(page.getByTestId('create-task-time'));
    await press(button('不重复'));
    await press(button('每周工作日'));
    const month = { x: 360, y: 440 };
    figures.push(
      await slowestFrames(page, 'turning months with a repeat', () => rub(finger, month, { x: 20, y: 440 })),
    );

    await press(button('每周工作日'));
    await press(button('自定义'));
    const wheel = await centreOf(page.getByRole('spinbutton', { name: '间隔' }));
    figures.push(...(await followFinger('spinning the interval wheel', wheel, { x: wheel.x, y: 40 })));

    await page.reload();
    await page.getByTestId('create-task-fab').waitFor();
    await page.evaluate(() => window.app.openPage('TagManagerPage'));
    await press(page.getByTestId('tag-add'));
    const colors = await centreOf(page.getByRole('slider', { name: '色相' }));
    figures.push(
      ...(await followFinger('dragging in the colour panel', colors, { x: 40, y: colors.y - 60 })),
    );
    return figures;

    async function followFinger(label: string, from: typeof wheel, to: typeof wheel): Promise<Figure[]> {
      const before = await rendersOf(page);
      const frames = await slowestFrames(page, label, () => rub(finger, from, to));
      const value = (await rendersOf(page)) - before;
      return [frames, { label: 'renders meanwhile', value, unit: '', atMost: 0 }];
    }
  } finally {
    await phone.close();
  }
}

/** React reports every commit to developer tools, also in a production build. */
const countRenders = (page: Page) =>
  page.addInitScript(() => {
    const tools = {
      renders: 0,
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: () => tools.renders++,
    };
    Object.assign(globalThis, { __REACT_DEVTOOLS_GLOBAL_HOOK__: tools });
  });

const rendersOf = (page: Page) =>
  page.evaluate(
    () =>
      (globalThis as unknown as { __REACT_DEVTOOLS_GLOBAL_HOOK__: { renders: number } })
        .__REACT_DEVTOOLS_GLOBAL_HOOK__.renders,
  );
