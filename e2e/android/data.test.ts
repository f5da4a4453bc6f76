import { readdirSync, renameSync, rmSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { enterApp } from '../tools/enterApp.ts';
import { choose, fourColours } from '../tools/photos.ts';
import { expect, test } from './phone.ts';

declare global {
  /** Ids of tasks that the app has called saved. */
  var confirmed: string[];
}

test("account, tasks, pictures and settings outlive the window's storage, without a network", async ({
  page,
  context,
  phone,
}) => {
  await context.route(`${phone.settings.server}/storage/**`, (route) => route.abort());
  await enterApp(page);
  const id = await page.evaluate(() => {
    window.app.changeSettings({ themeId: null, themeMode: 'dark' });
    return window.app.addTask('买牛奶', null);
  });
  await page.evaluate((taskId) => window.app.openTaskDetail(taskId), id);
  await choose(page, page.getByRole('button', { name: '添加图片' }), await fourColours());
  const waiting = page.getByText('等待网络');
  await expect(waiting).toBeVisible();
  expect(await page.evaluate(() => window.app.saved())).toBe(true);

  await page.goto('about:blank');
  await phone.stop();
  const devTools = await context.newCDPSession(page);
  const everything = { origin: 'https://app.kestova.invalid', storageTypes: 'all' };
  await devTools.send('Storage.clearDataForOrigin', everything);
  await context.route(`${phone.settings.server}/**`, (route) => route.abort());
  await phone.start();
  await page.goto('/');
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  expect(await page.evaluate(() => getComputedStyle(document.documentElement).colorScheme)).toBe('dark');
  await page.evaluate((taskId) => window.app.openTaskDetail(taskId), id);
  await expect(page.getByText('买牛奶')).toBeVisible();
  await expect(waiting).toBeVisible();
  await expect(page.getByRole('button', { name: '图片1' }).locator('img')).toHaveJSProperty(
    'naturalWidth',
    1200,
  );
});

test('a key store that is busy or has lost its key costs no data', async ({ page, context, phone }) => {
  await enterApp(page);
  const id = await page.evaluate(() => window.app.addTask('买牛奶', null));
  expect(await page.evaluate(() => window.app.saved())).toBe(true);
  await page.close();
  const openApp = async () => {
    const next = await context.newPage();
    await next.goto('/');
    return next;
  };
  const expectTask = async (next: Page) => {
    await expect(next.getByRole('tab', { name: '首页' })).toBeVisible();
    expect(await next.evaluate((taskId) => window.app.read(taskId), id)).toMatchObject({ title: '买牛奶' });
    await next.close();
  };

  await phone.does(null, 'key store', true);
  const waiting = await openApp();
  await expect(waiting.getByText('账号信息读取失败，您的数据不受影响，请重试')).toBeVisible();
  await phone.does(null, 'key store', false);
  await waiting.getByRole('button', { name: '点击重试' }).tap();
  await expectTask(waiting);

  rmSync(join(phone.settings.files, 'key-of-the-phone'));
  await expectTask(await openApp());
});

test('a full phone says so, a killed app comes back with all that was confirmed', async ({ page, phone }) => {
  await enterApp(page);
  const folder = join(phone.settings.files, 'own', 'databases');
  const database = join(folder, readdirSync(folder)[0]!);
  renameSync(database, `${database}.aside`);
  symlinkSync('/dev/full', database);
  await page.evaluate(() => window.app.addTask('买牛奶', null));
  await expect(page.getByText('存储空间可能不足，请勿关闭应用，恢复后会自动保存')).toBeVisible();
  rmSync(database);
  renameSync(`${database}.aside`, database);
  await expect(page.getByText('数据已全部保存')).toBeVisible();

  const saving = page.evaluate(async () => {
    globalThis.confirmed = [];
    for (;;) {
      const id = window.app.addTask('交房租'.repeat(5000), null);
      if (!(await window.app.saved())) return globalThis.confirmed;
      globalThis.confirmed.push(id);
    }
  });
  await expect.poll(() => page.evaluate(() => globalThis.confirmed.length)).toBeGreaterThan(9);
  await phone.stop();
  const ids = await saving;
  await phone.start();
  await page.reload();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  expect(await page.evaluate((all) => all.filter((id) => !window.app.read(id)), ids)).toEqual([]);
});
