import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { cameraFilm, filmCode } from '../tools/cameraFilm.ts';
import { enterApp } from '../tools/enterApp.ts';
import { difference } from '../tools/photos.ts';
import { pauseBetweenPresses } from '../tools/touch.ts';
import { expect, test } from './phone.ts';

declare global {
  var askForCamera: () => Promise<boolean>;
}

test('a poster is saved to the album and shared, whole', async ({ page, phone }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const sheet = page.getByTestId('share-poster-modal');
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('ShareReviewPoster'));
  await button('分享这一周').tap();
  await pauseBetweenPresses(page);
  await button('保存相册').tap();
  await expect(page.getByText('已保存到相册')).toBeVisible();
  await expect(sheet).toBeHidden();
  const album = join(phone.settings.files, 'photos', 'Pictures', 'Kestova');
  const saved = readFileSync(join(album, readdirSync(album)[0]!));
  expect((await sharp(saved).metadata()).width).toBe(3 * (390 - 48 + 2 * 16));

  await button('分享这一周').tap();
  await pauseBetweenPresses(page);
  await button('更多').tap();
  let shared: Buffer | undefined;
  await expect(async () => {
    shared = Buffer.from(await phone.does<string>(page, 'choose an app'), 'base64');
  }).toPass();
  expect(await difference(saved, shared!)).toBe(0);
  await expect(sheet).toBeHidden();
});

test('a code is read, once the user allows the camera', async ({ page, context, phone, server }) => {
  const answer = await fetch(`${server.url}/api/web/v1/auth/qrlogin/session`, { method: 'POST', body: '{}' });
  const { data } = (await answer.json()) as { data: { sessionId: string } };
  filmCode(`morvelta://weblogin?sessionId=${data.sessionId}`);
  // This browser has a camera of its own; the window of the package asks the phone first.
  await context.grantPermissions(['camera']);
  await page.exposeFunction('askForCamera', () => phone.does(page, 'camera'));
  await page.addInitScript(() => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wish) => {
      if (await globalThis.askForCamera()) return open(wish);
      throw new DOMException('refused', 'NotAllowedError');
    };
  });
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('QrScannerPage'));
  await expect(page.getByRole('dialog', { name: '网页登录确认' })).toBeVisible();
  rmSync(cameraFilm);
});
