// Details beside the tabs, in windows that change their width.
import type { Page } from '@playwright/test';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

/**
 * The long side of the phone: the height of most windows here, and the width of the one that is
 * turned.
 */
const HEIGHT = 844;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a task opens beside the tabs, and stays open whatever becomes of the window', async ({ page }) => {
  await enterApp(page);
  // The app has already started in a narrow window and must rearrange itself while it runs.
  await page.setViewportSize({ width: 1280, height: HEIGHT });
  const id = await page.evaluate(() => window.app.addTask('买牛奶', '2025-03-07 12:00'));
  const open = () => page.evaluate((taskId) => window.app.openTaskDetail(taskId), id);
  const detail = page.getByPlaceholder('这里输入描述...');

  await open();
  await expect(detail).toBeVisible();
  await expect(button(page, '周视图')).toBeVisible();
  await button(page, '返回').tap();
  await expect(detail).toBeHidden();

  await open();
  await page.setViewportSize({ width: 1000, height: HEIGHT });
  await expect(detail).toBeVisible();
  // Choosing a tab also closes the details beside it.
  await page.getByRole('tab', { name: '周' }).tap();
  await expect(detail).toBeHidden();
  await expect(button(page, '周视图')).toHaveAttribute('aria-current', 'page');

  await page.setViewportSize({ width: 700, height: HEIGHT });
  await open();
  // In this width the details lie over the tabs, with a button behind them that closes them.
  // Playwright would tap its middle; this point near the left edge is clear of the panel.
  await button(page, '关闭详情').tap({ position: { x: 40, y: 400 } });
  await expect(detail).toBeHidden();

  await open();
  await page.setViewportSize({ width: 390, height: HEIGHT });
  // The change of layout must neither lose the details nor show them twice. They now fill the
  // window, so there are no tabs.
  await expect(detail).toHaveCount(1);
  await expect(page.getByRole('tab')).toHaveCount(0);
  await page.setViewportSize({ width: 1280, height: HEIGHT });
  // One step back has to be enough, although the layout changed twice since the details were
  // opened.
  await page.evaluate(() => history.back());
  await expect(detail).toBeHidden();
  await expect(button(page, '周视图')).toBeVisible();
});

test('"back" closes the page beside a list, and then leads to the first tab', async ({ page }) => {
  await enterApp(page);
  await page.setViewportSize({ width: 1280, height: HEIGHT });
  const back = () => page.evaluate(() => history.back());
  await button(page, '游客').first().tap();
  await button(page, '关于我们').tap();
  const about = page.getByRole('heading', { name: '关于我们' });
  await expect(about).toBeVisible();
  await back();
  await expect(about).toBeHidden();
  // The focus returns to the button that had opened the page, for those who work by keyboard.
  await expect(button(page, '关于我们')).toBeFocused();
  // With nothing left to close, the same gesture leads from this tab to the first one.
  await back();
  await expect(button(page, '日程')).toHaveAttribute('aria-current', 'page');
});

test('a window that becomes narrow under the date sheet goes on with the task that began to repeat', async ({
  page,
}) => {
  await enterApp(page);
  await page.setViewportSize({ width: 1280, height: HEIGHT });
  await page.evaluate(() => window.app.openTaskDetail(window.app.addTask('倒垃圾', '2025-03-07 12:00')));
  await button(page, '重复 不重复').tap();
  await page.getByRole('dialog', { name: '日期' }).getByRole('button', { name: '重复' }).tap();
  await button(page, '每天重复').tap();
  // The window changes while the choice is made but not confirmed. The sheet has to survive this,
  // and its answer must still reach the task.
  await page.setViewportSize({ width: 390, height: HEIGHT });
  await button(page, '确定').tap();
  await expect(button(page, '每天重复 查看规则')).toBeVisible();
  await expect(button(page, '倒垃圾')).toBeVisible();
});

test('a task beside its list closes with it when the user deletes the list', async ({ page }) => {
  await enterApp(page);
  await page.setViewportSize({ width: 1280, height: HEIGHT });
  await button(page, '添加').tap();
  await page.getByPlaceholder('清单名称').fill('家里的事');
  await page.keyboard.press('Enter');
  await button(page, '家里的事').tap();
  await page.getByTestId('create-task-fab').tap();
  await page.getByTestId('create-task-input').fill('修灯');
  await page.keyboard.press('Enter');
  // Enter keeps the sheet open for another task, so it is closed before the row is pressed.
  await page.keyboard.press('Escape');
  await page.getByTestId('task-row').tap();
  await expect(page.getByPlaceholder('这里输入描述...')).toBeVisible();

  // The details beside the list may have a button of the same name; the first one belongs to the
  // list.
  await button(page, '更多').first().tap();
  await page.getByText('管理清单', { exact: true }).tap();
  await button(page, '删除清单').tap();
  await button(page, '确定').tap();
  await expect(button(page, '家里的事')).toHaveCount(0);
  await expect(page.getByPlaceholder('这里输入描述...')).toHaveCount(0);
  // The heading is checked as well, so that no empty panel stays behind for a task that is gone.
  await expect(page.getByRole('heading', { name: '任务详情' })).toHaveCount(0);
});

test('"back" closes the sheet before the page that a turned phone shows anew under it', async ({ page }) => {
  await enterApp(page);
  // A phone on its side: wide enough to show the details beside the tabs, until it is turned
  // upright below.
  await page.setViewportSize({ width: HEIGHT, height: 390 });
  await page.evaluate(() => window.app.openTaskDetail(window.app.addTask('倒垃圾', '2025-03-07 12:00')));
  await button(page, '重复 不重复').tap();
  const sheet = page.getByRole('dialog', { name: '日期' });
  await expect(sheet).toBeVisible();
  await page.setViewportSize({ width: 390, height: HEIGHT });
  const detail = page.getByPlaceholder('这里输入描述...');
  // The page is built anew under the open sheet, and so is younger than the sheet. The first step
  // back must nevertheless go to the sheet, and only the second to the page.
  await expect(detail).toHaveCount(1);
  await page.evaluate(() => history.back());
  await expect(sheet).toBeHidden();
  await expect(detail).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(detail).toBeHidden();
});

test('a page that the phone itself has swiped away does not leave once more', async ({ page }) => {
  // Runs before the scripts of the page, so it has to be set up before the app is entered. From
  // then on every step back claims that the browser has already shown the movement.
  await page.addInitScript(() =>
    Object.defineProperty(PopStateEvent.prototype, 'hasUAVisualTransition', { value: true }),
  );
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('AboutUs'));
  // The page must have finished coming in, or the step back would meet it halfway.
  await expect(page.locator('[data-phase=entering]')).toHaveCount(0);
  const isSeenAgain = await page.evaluate(async () => {
    await new Promise((resolve) => {
      // The listener is in place before the step back, whose event comes later. The frame after it
      // gives the app time to answer the event.
      addEventListener('popstate', () => requestAnimationFrame(resolve), { once: true });
      history.back();
    });
    // A page marked as leaving is no fault in itself; it counts as seen again only if it is also
    // being animated.
    const leaving = document.querySelector('[data-phase=leaving]');
    return leaving !== null && leaving.getAnimations().length > 0;
  });
  expect(isSeenAgain).toBe(false);
  await expect(page.getByRole('heading', { name: '关于我们' })).toBeHidden();
});
