// What outlives a restart within the app, and what reaches it from outside meanwhile.
import type { Page } from '@playwright/test';
import { enterApp, openInbox } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** As the service worker leaves it when the user presses a notification and no window listens. */
const pressReminder = (page: Page, taskId: string) =>
  page.evaluate(async (id) => {
    const opening = indexedDB.open('kestova-device');
    await new Promise((resolve) => opening.addEventListener('success', resolve));
    const transaction = opening.result.transaction('notificationPresses', 'readwrite');
    transaction.objectStore('notificationPresses').add({ id, data: { type: 'TASK', _id: id }, timestamp: 0 });
    await new Promise((resolve) => transaction.addEventListener('complete', resolve));
    opening.result.close();
  }, taskId);

test('a reminder that was pressed while the app was away shows its task, which can be finished there', async ({
  page,
}) => {
  await enterApp(page);
  const id = await page.evaluate(() => window.app.addTask('买牛奶', '2025-03-07 12:00'));
  await pressReminder(page, id);
  await page.evaluate(() => window.app.restart());

  const dialog = page.getByRole('dialog').filter({ hasText: '任务提醒' });
  await expect(dialog).toContainText('2025-03-07 12:00');
  await expect(dialog).toContainText('买牛奶');
  await button(page, '完成').tap();
  await expect(dialog).toBeHidden();
  expect(await page.evaluate((taskId) => window.app.statusOf(taskId), id)).toBe(2);

  await pressReminder(page, 'ffffffffffffffffffffffff');
  await page.reload();
  await expect(page.getByText('任务已不存在')).toBeVisible();
  await button(page, '知道啦').tap();
  await expect(page.getByText('任务已不存在')).toBeHidden();
});

test('a restart keeps the data, a reset fetches it again, a sign-out brings another visitor', async ({
  page,
}) => {
  await enterApp(page);
  const id = await page.evaluate(() => window.app.addTask('买牛奶', '2025-03-07 12:00'));
  const thoughts = page.getByPlaceholder('开始记录你的一周吧');
  const openJournal = () => page.evaluate(() => window.app.openPage('NoteCreatePage'));
  await openJournal();
  await thoughts.fill('一个字也不能丢');
  await page.evaluate(() => {
    window.app.restart();
    window.app.restart();
  });
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect.poll(() => page.evaluate((taskId) => window.app.statusOf(taskId), id)).toBe(1);
  await openJournal();
  await expect(thoughts).toHaveValue('一个字也不能丢');

  expect(await page.evaluate(() => window.app.resetData())).toBe(true);
  await expect.poll(() => page.evaluate((taskId) => window.app.statusOf(taskId), id)).toBe(1);

  await page.evaluate(() => window.app.signOut());
  await expect.poll(() => page.evaluate((taskId) => window.app.statusOf(taskId), id)).toBeUndefined();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('the user fetches everything anew; without a network nothing is deleted', async ({ page, context }) => {
  await enterApp(page);
  const id = await page.evaluate(() => window.app.addTask('买牛奶', '2025-03-07 12:00'));
  await page.evaluate(() => window.app.openPage('ExperimentalFeatures'));
  const reset = async () => {
    await page.getByRole('button', { name: '重置同步' }).tap();
    await button(page, '确认重置').tap();
  };
  const status = () => page.evaluate((taskId) => window.app.statusOf(taskId), id);

  await context.setOffline(true);
  await reset();
  await expect(page.getByText('重置失败，请稍后重试')).toBeVisible();
  expect(await status()).toBe(1);

  await context.setOffline(false);
  await reset();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect.poll(status).toBe(1);
});

test('a window that takes over the data takes over the account too, which may be another by then', async ({
  page,
  context,
}) => {
  await enterApp(page);
  const before = await page.evaluate(() => window.app.addTask('买牛奶', '2025-03-07 12:00'));
  const other = await context.newPage();
  await other.goto('/');
  await expect(button(other, '在此窗口中使用')).toBeVisible();
  await page.evaluate(() => window.app.signOut());
  await expect.poll(() => page.evaluate((taskId) => window.app.statusOf(taskId), before)).toBeUndefined();
  await page.evaluate(() => window.app.addTask('买面包', '2025-03-07 12:00'));

  await button(other, '在此窗口中使用').tap();
  await openInbox(other);
  await expect(other.getByText('买面包')).toBeVisible();
});

test('at midnight the lists turn to the new day, and nothing else changes', async ({ page }) => {
  await page.clock.install({ time: new Date('2025-03-07T23:58:00+08:00') });
  await enterApp(page);
  await page.evaluate(() => window.app.addTask('买牛奶', '2025-03-08 12:00'));
  await expect(page.getByText('03月08日 12:00')).toBeVisible();
  const header = await page.getByRole('heading', { name: '日程' }).elementHandle();
  await page.clock.runFor('03:00');
  await expect(page.getByText('今天 12:00')).toBeVisible();
  expect(await header.evaluate((element) => element.isConnected)).toBe(true);
});
