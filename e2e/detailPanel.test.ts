// Details beside the tabs, in windows that change their width.
import type { Page } from '@playwright/test';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

const HEIGHT = 844;
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a task opens beside the tabs, and stays open whatever becomes of the window', async ({ page }) => {
  await enterApp(page);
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
  await page.getByRole('tab', { name: '周' }).tap();
  await expect(detail).toBeHidden();
  await expect(button(page, '周视图')).toHaveAttribute('aria-current', 'page');

  await page.setViewportSize({ width: 700, height: HEIGHT });
  await open();
  await button(page, '关闭详情').tap({ position: { x: 40, y: 400 } });
  await expect(detail).toBeHidden();

  await open();
  await page.setViewportSize({ width: 390, height: HEIGHT });
  await expect(detail).toHaveCount(1);
  await expect(page.getByRole('tab')).toHaveCount(0);
  await page.setViewportSize({ width: 1280, height: HEIGHT });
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
  await expect(button(page, '关于我们')).toBeFocused();
  await back();
  await expect(button(page, '日程')).toHaveAttribute('aria-current', 'page');
});
