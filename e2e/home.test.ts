// The home tab with its drawer, and the sidebar that takes the drawer's place in a wide window.
import type { Locator, Page } from '@playwright/test';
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

  await button(page, '筛选').tap();
  const { x } = (await button(page, '筛选').boundingBox())!;
  await expect.poll(async () => (await button(page, '标签筛选').boundingBox())!.x - x).toBe(8);
  await page.keyboard.press('Escape');
  await expect(button(page, '标签筛选')).toBeHidden();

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

test('in high contrast a switch shows whether it is on, and a calendar which day is chosen', async ({
  page,
}) => {
  await page.emulateMedia({ forcedColors: 'active' });
  await page.clock.install({ time: new Date('2027-03-10T10:00:00+08:00') });
  await enterApp(page);
  // The letters of a chosen day are bolder, which nobody sees: what counts is the edge.
  const edgeOf = async (control: Locator) => {
    const { x, y, height } = (await control.boundingBox())!;
    const clip = { x, y: y + height / 2, width: 4, height: 4 };
    return (await page.screenshot({ clip, animations: 'disabled' })).toString('base64');
  };
  const expectOtherEdge = async (control: Locator, state: string) => {
    // Once it has come to rest.
    await control.tap({ trial: true });
    const before = await edgeOf(control);
    await control.tap();
    await expect(control).toHaveAttribute(state, 'true');
    expect(await edgeOf(control)).not.toBe(before);
  };
  await button(page, '添加任务').tap();
  await page.getByTestId('create-task-time').tap();
  await expectOtherEdge(page.locator(':not([inert]) > * > * > [data-day="2027-03-15"]'), 'aria-selected');
  await page.reload();

  await tab(page, '我的').tap();
  await button(page, '偏好设置').tap();
  const inDrawer = page.getByRole('switch', { name: '四象限' });
  await inDrawer.tap();
  await expect(inDrawer).toHaveAttribute('aria-checked', 'false');
  await expectOtherEdge(inDrawer, 'aria-checked');
});
