// The camera reads the code of a browser that wants to be signed in. The camera is a film in a file.
import { rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { encodeQR } from 'qr';
import { findChromium } from '../scripts/findChromium.ts';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const WIDTH = 640;
const HEIGHT = 480;
const film = join(tmpdir(), `kestova-camera-${process.pid}.y4m`);

const test = testOnPage('app');
test.use({
  permissions: ['camera'],
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--disable-background-networking',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${film}`,
    ],
  },
});

/** One grey frame with the code in its middle. */
function writeFilm(text: string): void {
  const code = encodeQR(text, 'raw', { border: 4 });
  const scale = Math.floor(HEIGHT / code.length);
  const left = Math.floor((WIDTH - code.length * scale) / 2);
  const luma = Buffer.alloc(WIDTH * HEIGHT, 160);
  for (let y = 0; y < code.length * scale; y += 1) {
    for (let x = 0; x < code.length * scale; x += 1) {
      const isDark = code[Math.floor(y / scale)]![Math.floor(x / scale)];
      luma[y * WIDTH + left + x] = isDark ? 20 : 230;
    }
  }
  const chroma = Buffer.alloc((WIDTH * HEIGHT) / 2, 128);
  const header = `YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 C420\n`;
  writeFileSync(film, Buffer.concat([Buffer.from(header), Buffer.from('FRAME\n'), luma, chroma]));
}

test('a scanned code asks once whether to let that browser in', async ({ page, server }) => {
  const answer = await fetch(`${server.url}/api/web/v1/auth/qrlogin/session`, {
    method: 'POST',
    headers: { 'User-Agent': 'Mozilla/5.0 (Windows NT 10.0) Firefox/128.0' },
    body: '{}',
  });
  const { data } = (await answer.json()) as { data: { sessionId: string } };
  writeFilm(`morvelta://weblogin?sessionId=${data.sessionId}`);

  await enterApp(page);
  await page.evaluate(() => window.app.openPage('QrScannerPage'));
  const dialog = page.getByRole('dialog', { name: '网页登录确认' });
  // The camera starts and the reader's code is fetched first.
  await expect(dialog).toContainText('设备：Firefox/128.0 · Windows NT 10.0', { timeout: 15_000 });
  await expect(page.getByRole('heading', { name: '扫一扫' })).toBeHidden();
  await dialog.getByRole('button', { name: '确认登录' }).tap();
  await expect(page.getByText('此功能需要登录才能使用？')).toBeVisible();
  rmSync(film);
});
