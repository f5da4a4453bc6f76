// News of a newer version of the app, and the press that brings it.
import type { Page } from '@playwright/test';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { ReleaseHistory } from '../server/releases.ts';
import { enterApp } from './tools/enterApp.ts';
import { makeNextVersion } from './tools/makeNextVersion.ts';
import { startServer } from './tools/startServer.ts';
import { expect, test } from './test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const offer = (page: Page) => page.getByRole('dialog', { name: '发现新版本' });

const released = (oldestServed: string): ReleaseHistory => ({
  oldestServed,
  releases: [{ version: '9.0.0', importance: 1, description: '周视图更快了' }],
});

test('an open window is offered the next version once, and one press brings it', async ({ page }) => {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-update-'));
  const first = await startServer({ releaseHistory: released('1.0.0') });
  const port = Number(new URL(first.url).port);
  await enterApp(page, first.url);
  await expect(offer(page)).toContainText('周视图更快了');
  await button(page, '以后再说').tap();
  await expect(offer(page)).toBeHidden();

  const checked = page.waitForResponse('**/version/check');
  await page.reload();
  await checked;
  await page.getByRole('tab', { name: '我的' }).tap();
  await button(page, '关于我们').tap();
  await expect(offer(page)).toBeHidden();
  await button(page, '检查更新').tap();
  await expect(offer(page)).toBeVisible();

  // Where it can't be reached nothing is lost, and the offer stays.
  await first.stop();
  await button(page, '立即更新').tap();
  await expect(page.getByText('更新失败，请检查网络后重试')).toBeVisible();
  await expect(offer(page)).toBeVisible();

  makeNextVersion(folder);
  const next = await startServer({ appFolder: folder }, port);
  // Presses within a second of each other count as one.
  await page.waitForTimeout(1000);
  await button(page, '立即更新').tap();
  await expect(page).toHaveTitle('Next');
  await next.stop();
  rmSync(folder, { recursive: true });
});

test('a version that is no longer served can only be updated', async ({ page }) => {
  const server = await startServer({ releaseHistory: released('2.0.0') });
  await enterApp(page, server.url);
  await expect(offer(page)).toContainText('请更新后再使用');
  await page.keyboard.press('Escape');
  await page.goBack();
  await expect(offer(page)).toBeVisible();
  await expect(offer(page).getByRole('button')).toHaveText(['立即更新']);
  await server.stop();
});

test('what a proxy says while the next version arrives never takes its place', async ({ page }) => {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-update-'));
  const first = await startServer();
  const port = Number(new URL(first.url).port);
  await page.goto(first.url);
  await page.evaluate(async () => (await navigator.serviceWorker.ready).active);
  await first.stop();

  makeNextVersion(folder);
  const next = await startServer({ appFolder: folder }, port);
  // The worker's own scripts come through.
  let isDown = true;
  let told = 0;
  await page.context().route(/(?:index\.html|\.svg)$/, async (route) => {
    if (!isDown) return route.continue();
    told += 1;
    return route.fulfill({ contentType: 'text/html', body: '<title>Maintenance</title>' });
  });
  const update = () =>
    page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready;
      await registration.update();
      const worker = registration.installing;
      if (worker?.state === 'installing') {
        await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
      }
      return worker?.state;
    });
  expect(await update()).toBe('redundant');
  expect(told).toBeGreaterThan(0);
  await page.reload();
  await expect(page).toHaveTitle('Kestova');

  isDown = false;
  expect(await update()).toBe('installed');
  await page.reload();
  await expect(page).toHaveTitle('Next');
  await next.stop();
  rmSync(folder, { recursive: true });
});
