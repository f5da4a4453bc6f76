// How the app starts: the first time, without a network, by a link, in two windows, and with a new version.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { partsAfter, takeAway } from '../scripts/browsers/takeAway.ts';
import { oldestBrowsers } from '../src/platform/olderBrowser/oldestBrowsers.ts';
import { enterApp } from './tools/enterApp.ts';
import { makeNextVersion } from './tools/makeNextVersion.ts';
import { choose, fourColours } from './tools/photos.ts';
import { startServer } from './tools/startServer.ts';
import { expect, test } from './test.ts';

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

interface ServiceWorkerGlobal {
  registration: ServiceWorkerRegistration;
}

const isWaiting = () => (self as unknown as ServiceWorkerGlobal).registration.waiting !== null;

/** Until then a page without a network would come too early. */
const offlineReady = (page: Page) =>
  page.waitForFunction(async () => {
    const { active } = await navigator.serviceWorker.ready;
    return active?.state === 'activated' && navigator.serviceWorker.controller !== null;
  });

test('nothing begins before the user has read the terms and agreed', async ({ page, server }) => {
  const calls: string[] = [];
  page.on('request', (request) => calls.push(request.url()));
  await page.goto('/');
  await button(page, '《隐私政策》').first().tap();
  await expect(page.getByRole('heading', { name: '隐私声明' })).toBeVisible();
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '隐私政策' })).toBeVisible();
  await button(page, '返回').tap();

  await button(page, '不同意').tap();
  await expect(page.getByRole('status')).toContainText('同意后才能使用');
  await page.reload();
  expect(calls.filter((url) => url.startsWith(`${server.url}/api/`))).toEqual([]);

  await button(page, '同意并继续').tap();
  await expect(tab(page, '首页')).toHaveAttribute('aria-selected', 'true');
  await page.reload();
  await expect(tab(page, '首页')).toBeVisible();
  await expect(button(page, '同意并继续')).toBeHidden();
});

test('at a plain HTTP address, where nothing could be stored, the app does not begin', async ({
  page,
  server,
}) => {
  await page.route('http://kestova.test/**', async (route) => {
    const url = route.request().url().replace('http://kestova.test', server.url);
    await route.fulfill({ response: await route.fetch({ url }) });
  });
  await page.goto('http://kestova.test/');
  await expect(page.getByText('请通过HTTPS地址打开Kestova')).toBeVisible();
});

test('a browser that is too old gets a page that names what is needed', async ({ page }) => {
  await page.addInitScript(takeAway, partsAfter('safari', 15));
  // It never ends loading.
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.getByText(`iOS ${oldestBrowsers.safari}`)).toBeVisible();
});

for (const [what, address] of [
  ['script', /\/assets\/start-[^/]+\.js$/],
  ['style sheet', /\/assets\/start-[^/]+\.css$/],
] as const) {
  test(`a first visit that loses a ${what} offers to open the app anew`, async ({ page }) => {
    await page.route(address, (route) => route.abort());
    await page.goto('/');
    const reopen = button(page, '页面加载失败，点击重新打开应用');
    await expect(reopen).toBeVisible();
    await page.unroute(address);
    await reopen.tap();
    await expect(button(page, '同意并继续')).toBeVisible();
    await expect(reopen).toBeHidden();
  });
}

test('an account that can not be read is waited for, not replaced', async ({ page }) => {
  const registrations: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('registerVisitor')) registrations.push(request.url());
  });
  await enterApp(page);
  await page.addInitScript(() => {
    crypto.subtle.decrypt = () => Promise.reject(new Error('busy'));
  });
  await page.reload();
  await expect(page.getByText('账号信息读取失败')).toBeVisible();
  await page.evaluate(() => Reflect.deleteProperty(crypto.subtle, 'decrypt'));
  await button(page, '点击重试').tap();
  await expect(tab(page, '首页')).toBeVisible();
  expect(registrations).toHaveLength(1);
});

test('a later start needs no network', async ({ page }) => {
  const server = await startServer();
  await enterApp(page, server.url);
  await offlineReady(page);
  // By then everything is stored that came with the first start.
  await page.reload();
  await expect(tab(page, '首页')).toBeVisible();
  await server.stop();
  await page.reload();
  await expect(tab(page, '首页')).toBeVisible();
  // It began in the colour of the theme.
  await expect(page.locator('html')).toHaveAttribute('style', /--first-color: #FEF4F6/);
  await tab(page, '月').tap();
  await expect(tab(page, '月')).toHaveAttribute('aria-selected', 'true');

  // What is loaded on demand is there too, and the script that draws a photo.
  await tab(page, '首页').tap();
  await button(page, '添加任务').tap();
  await page.getByTestId('create-task-input').fill('洗照片');
  await page.getByTestId('create-task-send').tap();
  await page.getByTestId('task-row').tap();
  await choose(page, button(page, '添加图片'), await fourColours(600, 800));
  await expect(button(page, '图片1').locator('img')).toBeVisible();
});

test('a slow start stays in the colour of the last theme', async ({ page }) => {
  await enterApp(page);
  await page.evaluate(() => localStorage.setItem('LAST_BACKGROUND', '#0a0c17'));
  // The account's database waits for its lock.
  await page.addInitScript(() => {
    const { locks } = navigator;
    const request = locks.request.bind(locks) as (...parts: unknown[]) => Promise<unknown>;
    locks.request = (name: string, ...parts: unknown[]) =>
      name.startsWith('database:') ? new Promise(() => {}) : request(name, ...parts);
  });
  await page.reload();
  await expect(page.getByAltText('Kestova')).toHaveCount(0);
  await expect(page.locator('html')).toHaveCSS('background-color', 'rgb(10, 12, 23)');
});

test('a new version waits for the open window, and comes when that is reloaded, even offline', async ({
  page,
  context,
}) => {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-version-'));
  const server = await startServer();
  const port = Number(new URL(server.url).port);
  await page.goto(server.url);
  await offlineReady(page);
  await server.stop();

  makeNextVersion(folder);
  const next = await startServer({ appFolder: folder }, port);
  await page.evaluate(async () => (await navigator.serviceWorker.ready).update());
  const [worker] = context.serviceWorkers();
  await expect.poll(() => worker!.evaluate(isWaiting)).toBe(true);
  await expect(page).toHaveTitle('Kestova');
  await next.stop();
  await page.reload();
  await expect(page).toHaveTitle('Next');
  await expect(button(page, '同意并继续')).toBeVisible();

  // With the window gone, the next version's worker takes over.
  await page.goto('about:blank');
  await page.goto(server.url);
  await expect(page).toHaveTitle('Next');
  await expect(button(page, '同意并继续')).toBeVisible();
  expect(await page.evaluate(() => caches.keys())).toEqual(['kestova-app-next']);
  rmSync(folder, { recursive: true });
});

test('a link opens its page over the tabs, also in the app that is open', async ({ page }) => {
  await enterApp(page, '/HomeTab/Week');
  await expect(tab(page, '周')).toHaveAttribute('aria-selected', 'true');
  await page.goto('/NoteCreatePage/1741536000000');
  await expect(page.getByRole('heading', { name: '第11周(03.10~03.16)' })).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(page.getByRole('heading', { name: '第11周(03.10~03.16)' })).toBeHidden();
  await expect(tab(page, '首页')).toBeVisible();
  await expect(page).toHaveURL('/');
});

test('all windows have one account; one of them has its data, and gives it to another that asks', async ({
  page,
  context,
}) => {
  const other = await context.newPage();
  await other.goto('/');
  await expect(button(other, '同意并继续')).toBeVisible();
  await enterApp(page);
  await button(other, '同意并继续').tap();
  await expect(other.getByText('已在另一个窗口中打开')).toBeVisible();
  await button(other, '在此窗口中使用').tap();
  await expect(tab(other, '首页')).toBeVisible();
  await expect(page.getByText('已在另一个窗口中打开')).toBeVisible();
  await other.close();
  await button(page, '在此窗口中使用').tap();
  await expect(tab(page, '首页')).toBeVisible();
});

test('a reloaded window waits until the page that it was before has let go of the data', async ({
  page,
  context,
}) => {
  await enterApp(page);
  const lingering = await context.newPage();
  await lingering.goto('/help/privacy');
  const letGo = await lingering.evaluateHandle(async () => {
    const { held = [] } = await navigator.locks.query();
    const { name } = held.find((lock) => lock.name?.startsWith('database:'))!;
    const { promise, resolve } = Promise.withResolvers<void>();
    void navigator.locks.request(name!, () => promise);
    return resolve;
  });
  await page.reload();
  await expect(page.getByText('已在另一个窗口中打开')).toBeVisible();
  await letGo.evaluate((end) => end());
  await expect(tab(page, '首页')).toBeVisible();
});

test('the first start waits for a server that is away, and goes on by itself', async ({ page }) => {
  await page.goto('/');
  await page.route('**/api/**', (route) => route.abort());
  await button(page, '同意并继续').tap();
  await expect(button(page, '点击重试')).toBeVisible();
  await page.unroute('**/api/**');
  await expect(tab(page, '首页')).toBeVisible();
});

test.describe('before everything is stored on the device', () => {
  test.use({ serviceWorkers: 'block' });

  test('a page whose code is still on its way can be left', async ({ page }) => {
    await enterApp(page);
    const { promise: isOver, resolve: end } = Promise.withResolvers<void>();
    await page.route('**/assets/NoteCreatePage-*.js', async (route) => {
      await isOver;
      await route.abort();
    });
    await page.goto('/NoteCreatePage/1741536000000');
    await expect(page.getByRole('progressbar', { name: '加载中' })).toBeVisible();
    await button(page, '返回').tap();
    await expect(tab(page, '首页')).toBeVisible();
    await expect(button(page, '返回')).toBeHidden();
    end();
  });
});
