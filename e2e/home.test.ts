// The home tab with its drawer, and the sidebar that takes the drawer's place in a wide window.
import type { Page } from '@playwright/test';
import { enterApp, pullDrawer } from './tools/enterApp.ts';
import { expect, test } from './test.ts';

const HEIGHT = 844;
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const drawer = (page: Page) => page.getByRole('dialog', { name: '侧栏' });

test('a finger pulls the drawer in over the home tab only; the page chosen there is kept', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  await pullDrawer(finger);
  await expect(drawer(page)).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(drawer(page)).toBeHidden();

  await pullDrawer(finger);
  await button(page, '日记').tap();
  await expect(drawer(page)).toBeHidden();
  await expect(heading(page, '日记')).toBeVisible();
  await page.reload();
  await expect(heading(page, '日记')).toBeVisible();

  await tab(page, '周').tap();
  await expect(tab(page, '周')).toHaveAttribute('aria-selected', 'true');
  await pullDrawer(finger);
  await expect(drawer(page)).toBeHidden();
});

test('in a wide window the sidebar has the tabs and the pages of the home tab', async ({ page, finger }) => {
  await enterApp(page);
  await tab(page, '周').tap();
  await page.setViewportSize({ width: 1280, height: 800 });
  await expect(button(page, '周视图')).toHaveAttribute('aria-current', 'page');

  await button(page, '游客').tap();
  await page.getByRole('button', { name: '点击登录' }).tap();
  await expect(heading(page, '登录')).toBeVisible();
  await page.evaluate(() => history.back());

  await button(page, '日记').tap();
  await expect(heading(page, '日记')).toBeVisible();
  await expect(button(page, '日记')).toHaveAttribute('aria-current', 'page');
  await pullDrawer(finger);
  await expect(drawer(page)).toBeHidden();
  await page.setViewportSize({ width: 390, height: HEIGHT });
  await expect(tab(page, '首页')).toHaveAttribute('aria-selected', 'true');
});
