import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { enterApp } from '../tools/enterApp.ts';
import { difference } from '../tools/photos.ts';
import { expect, test } from './phone.ts';

test('a poster is saved to the album and shared, whole', async ({ page, phone }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const sheet = page.getByTestId('share-poster-modal');
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('ShareReviewPoster'));
  await button('分享这一周').tap();
  // Sooner, the next one would be the second half of this press.
  await page.waitForTimeout(400);
  await button('保存相册').tap();
  await expect(page.getByText('已保存到相册')).toBeVisible();
  await expect(sheet).toBeHidden();
  const album = join(phone.settings.files, 'photos', 'Pictures', 'Kestova');
  const saved = readFileSync(join(album, readdirSync(album)[0]!));
  expect((await sharp(saved).metadata()).width).toBe(3 * (390 - 48 + 2 * 16));

  await button('分享这一周').tap();
  await page.waitForTimeout(400);
  await button('更多').tap();
  let shared: Buffer | undefined;
  await expect(async () => {
    shared = Buffer.from(await phone.does<string>(page, 'choose an app'), 'base64');
  }).toPass();
  expect(await difference(saved, shared!)).toBe(0);
  await expect(sheet).toBeHidden();
});
