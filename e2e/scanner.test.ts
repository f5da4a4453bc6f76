// The camera reads the code of a browser that wants to be signed in. The camera is a film in a file.
import { rmSync } from 'node:fs';
import { findChromium } from '../scripts/findChromium.ts';
import { cameraFilm, cameraOptions, filmCode } from './tools/cameraFilm.ts';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');
test.use({
  permissions: ['camera'],
  launchOptions: {
    executablePath: findChromium(),
    args: ['--disable-background-networking', ...cameraOptions],
  },
});

test('a scanned code asks once whether to let that browser in', async ({ page, server }) => {
  const answer = await fetch(`${server.url}/api/web/v1/auth/qrlogin/session`, {
    method: 'POST',
    headers: { 'User-Agent': 'Mozilla/5.0 (Windows NT 10.0) Firefox/128.0' },
    body: '{}',
  });
  const { data } = (await answer.json()) as { data: { sessionId: string } };
  filmCode(`morvelta://weblogin?sessionId=${data.sessionId}`);

  await enterApp(page);
  await page.evaluate(() => window.app.openPage('QrScannerPage'));
  const dialog = page.getByRole('dialog', { name: '网页登录确认' });
  // The camera starts and the reader's code is fetched first.
  await expect(dialog).toContainText('设备：Firefox/128.0 · Windows NT 10.0', { timeout: 15_000 });
  await expect(page.getByRole('heading', { name: '扫一扫' })).toBeHidden();
  await dialog.getByRole('button', { name: '确认登录' }).tap();
  await expect(page.getByText('此功能需要登录才能使用？')).toBeVisible();
  rmSync(cameraFilm);
});
