// Data on the device that the app can't open: the browser's storage is broken, or a newer version has written it.
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type LaunchOptions, type Page } from '@playwright/test';
import { enterApp } from './tools/enterApp.ts';
import { makeNextVersion } from './tools/makeNextVersion.ts';
import { startServer } from './tools/startServer.ts';
import { pauseBetweenPresses } from './tools/touch.ts';
import { expect, test } from './test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a storage that stays broken can be emptied, and the user signs in again', async ({
  server,
  launchOptions,
  viewport,
  hasTouch,
  isMobile,
}) => {
  // The test needs a profile on disk that outlives the browser, because the storage is broken
  // between two launches.
  const profile = mkdtempSync(join(tmpdir(), 'kestova-profile-'));
  const options: LaunchOptions & BrowserContextOptions = { ...launchOptions, viewport, hasTouch, isMobile };
  const first = await chromium.launchPersistentContext(profile, options);
  await enterApp(await first.newPage(), server.url);
  // The browser must have let go of its files before they are replaced.
  await first.close();
  const storages = join(profile, 'Default/IndexedDB');
  // Each database folder gives way to an empty file of the same name. The browser can't open a
  // folder there, so the failure stays through every retry.
  for (const name of readdirSync(storages)) {
    rmSync(join(storages, name), { recursive: true });
    writeFileSync(join(storages, name), '');
  }

  const context = await chromium.launchPersistentContext(profile, options);
  const page = await context.newPage();
  await page.goto(server.url);
  await button(page, '同意并继续').tap();
  // Emptying is offered only after three failed retries. Before each of them the button must still
  // be hidden, so that a passing fault doesn't tempt anybody to throw data away.
  for (let tries = 0; tries < 3; tries += 1) {
    await expect(page.getByText('账号信息读取失败')).toBeVisible();
    await expect(button(page, '清空并重新登录')).toBeHidden();
    await button(page, '点击重试').tap();
  }
  // The user is told of content that was never synced before anything is deleted.
  await expect(page.getByText('从未同步的内容')).toBeVisible();
  await button(page, '清空并重新登录').tap();
  await pauseBetweenPresses(page);
  await button(page, '确认清空，不可恢复').tap();
  await button(page, '同意并继续').tap();
  await expect(button(page, '邮箱登录')).toBeVisible();
  await page.reload();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await context.close();
  rmSync(profile, { recursive: true });
});

test('data that a newer version has written is opened by that version', async ({ page }) => {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-version-'));
  const first = await startServer();
  // The port is kept for the second server. Databases and service workers belong to an origin, and
  // another port would be another origin with nothing in it.
  const port = Number(new URL(first.url).port);
  await enterApp(page, first.url);
  // Waits until the service worker is active, so that the app is installed before its data
  // changes.
  await page.evaluate(async () => (await navigator.serviceWorker.ready).active);
  // An upgrade of a database waits for older connections to close. Leaving the app's page ends its
  // connection, while this page of the same origin can still reach the database.
  await page.goto(`${first.url}/help/privacy`);
  await page.evaluate(async () => {
    const databases = await indexedDB.databases();
    const { name, version } = databases.find((each) => each.name?.startsWith('database:'))!;
    await new Promise((resolve) => {
      // Opening with a higher number raises the stored version, say from 3 to 4. Whoever asks for
      // 3 afterwards is refused with a version error, just as if a newer app had been here.
      indexedDB.open(name!, version! + 1).addEventListener('success', resolve);
    });
  });
  await page.goto(first.url);
  // The server still delivers the same app, so the press must end in a message and not in an
  // endless reload.
  await button(page, '立即更新').tap();
  await expect(page.getByText('服务器还没有更新的版本')).toBeVisible();
  await pauseBetweenPresses(page);
  await first.stop();
  makeNextVersion(folder);
  // The page has stayed open all the while and finds the new server at the old address.
  const next = await startServer({ appFolder: folder }, port);
  await button(page, '立即更新').tap();
  await expect(page).toHaveTitle('Next');
  await next.stop();
  rmSync(folder, { recursive: true });
});
