// Every page as a screen reader finds it.
import type { Locator, Page } from '@playwright/test';
import axe, { type AxeResults } from 'axe-core';
import { THEME_MAIN } from '../src/ui/theme/palettes.ts';
import { enterApp, pullDrawer } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

/** Signal colours that the design gives, whatever their contrast: the accent, and those of the levels. */
const GIVEN_COLORS = [THEME_MAIN.main, THEME_MAIN.warn, THEME_MAIN.tips, '#4a90e2', '#12cb78', '#007aff'].map(
  (color) => color.toLowerCase(),
);

/** What is still fading in has too little contrast. */
function finishMotion(): void {
  for (const animation of document.getAnimations()) {
    if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish();
  }
}

async function findFaults(page: Page): Promise<string[]> {
  await page.evaluate(finishMotion);
  const { violations } = await page.evaluate<AxeResults>(`${axe.source}; axe.run()`);
  return violations.flatMap(({ help, nodes }) =>
    nodes
      .filter(({ any }) => {
        const { fgColor, bgColor } = (any[0]?.data ?? {}) as { fgColor?: string; bgColor?: string };
        return !GIVEN_COLORS.some((color) => color === fgColor || color === bgColor);
      })
      .map(({ html }) => `${help}: ${html}`),
  );
}

/** The page in front. */
async function check(page: Page, name: string): Promise<void> {
  // Pages come in moving, some after they have been loaded.
  const front = page.locator('[data-phase]:not([inert])').last();
  await expect(front).toHaveAttribute('data-phase', 'resting');
  await expect(front.locator('*').first(), name).toBeAttached();
  expect.soft(await findFaults(page), name).toEqual([]);
}

test('a screen reader finds its way through drawer, lists and tabs', async ({ page, finger }) => {
  test.slow();
  await page.goto('/');
  await expect(page.getByRole('button', { name: '同意并继续' })).toBeVisible();
  expect.soft(await findFaults(page), 'consent').toEqual([]);
  await enterApp(page);
  await page.evaluate(() => {
    window.app.addTask('买牛奶', '2025-03-07 12:00');
    window.app.addList('采购', window.app.addList('家里的事'));
  });

  await page.getByRole('button', { name: '打开侧栏' }).tap();
  const drawer = page.getByRole('dialog', { name: '侧栏' });
  await expect(drawer).toBeFocused();
  expect.soft(await findFaults(page), 'drawer').toEqual([]);
  const rows = drawer.getByRole('navigation').getByRole('button');
  // The last one opens no page.
  for (const row of (await rows.all()).slice(0, -1)) {
    const name = await row.innerText();
    await row.tap();
    await check(page, name);
    await pullDrawer(finger);
  }
  await rows.filter({ hasText: '家里的事' }).tap();
  for (const name of ['更多', '管理清单', '子类管理']) {
    await page.getByRole('button', { name, exact: true }).tap();
    expect.soft(await findFaults(page), name).toEqual([]);
  }
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog', { name: '管理清单' })).toBeHidden();
  await pullDrawer(finger);
  await rows.first().tap();
  // Those of the bar; the days of the schedule are tabs too.
  for (const tab of await page.getByRole('navigation').getByRole('tab').all()) {
    await tab.tap();
    await check(page, await tab.innerText());
  }
  await page.setViewportSize({ width: 1280, height: 844 });
  await page.evaluate(() => window.app.openTaskDetail(window.app.addTask('买面包', '2025-03-07 12:00')));
  await check(page, 'wide');
});

const PARTS = 5;
for (let part = 0; part < PARTS; part += 1) {
  test(`a screen reader finds its way on the pages over the tabs, part ${part + 1}`, async ({ page }) => {
    test.slow();
    await enterApp(page);
    const names = await page.evaluate(() => window.app.pages);
    for (const name of names.filter((_, place) => place % PARTS === part)) {
      await page.evaluate((route) => window.app.openPage(route), name);
      await check(page, name);
      await page.evaluate(() => window.app.openPage('HomeTab'));
    }
  });
}

test('a screen reader finds its way in the sheets of a schedule', async ({ page }) => {
  await enterApp(page);
  const open = async (button: Locator, name: string) => {
    await button.tap();
    // It can be pressed as soon as it rests.
    await page.getByRole('dialog', { name }).getByRole('button').last().tap({ trial: true });
    expect.soft(await findFaults(page), name).toEqual([]);
  };
  await page.getByTestId('create-task-fab').tap();
  await open(page.getByTestId('create-task-time'), '日期');
  await open(page.getByRole('button', { name: '时间 全天' }), '时间');
  await page.keyboard.press('Escape');
  await open(page.getByRole('button', { name: '重复 不重复' }), '重复');
  await page.getByRole('button', { name: '自定义' }).tap();
  expect.soft(await findFaults(page), 'custom').toEqual([]);
});

const isWhole = (element: Locator) => expect(element).toBeInViewport({ ratio: 0.9 });

test('on a phone that shows everything at twice the size, all tabs and the send button are there', async ({
  page,
}) => {
  await enterApp(page);
  await page.setViewportSize({ width: 195, height: 422 });
  for (const tab of await page.getByRole('navigation').getByRole('tab').all()) await isWhole(tab);
  await page.getByTestId('create-task-fab').tap();
  await isWhole(page.getByRole('button', { name: '发送' }));
});
