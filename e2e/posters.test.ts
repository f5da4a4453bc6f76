// Posters as others get them: whole, sharp, and with a code that leads to the app.
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { decodeQR } from 'qr/decode.js';
import sharp from 'sharp';
import { enterApp } from './tools/enterApp.ts';
import { choose, difference, fourColours } from './tools/photos.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { pauseBetweenPresses } from './tools/touch.ts';

const test = testOnPage('app');

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Gives the picture that the user gets, and its pixels, four values each. */
async function savePoster(page: Page) {
  await pauseBetweenPresses(page);
  // Begins to listen before the tap, because a download that starts at once would otherwise be
  // missed. The promise is awaited only after the tap.
  const download = page.waitForEvent('download');
  await button(page, '保存相册').tap();
  const file = await readFile(await (await download).path());
  await expect(page.getByText('已下载图片')).toBeVisible();
  // An alpha channel is added where the file has none, so a pixel takes four bytes in each case
  // and the one at x, y starts at (y * width + x) * 4.
  const { data, info } = await sharp(file).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  return { file, data, width: info.width, height: info.height };
}

test('the poster of a task has full size and all of its pictures, whatever size the screen shows it in', async ({
  page,
  server,
}) => {
  await enterApp(page);
  await page.evaluate(() =>
    window.app.openTaskDetail(
      window.app.addTask('收拾露营的东西', '2025-03-07 09:30', {
        subTasks: [window.app.checkItem('帐篷、睡袋和防潮垫，'.repeat(6))],
      }),
    ),
  );
  await choose(page, button(page, '添加图片'), await fourColours(600, 600));
  // The poster is to contain the photo, so sharing waits until its upload is over.
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await page.getByTestId('task-detail-more').tap();
  await button(page, '分享').tap();
  await expect(page.getByText('03月07日 · 周五')).toBeVisible();
  await page.setViewportSize({ width: 390, height: 1200 });
  const shown = await page.getByRole('region', { name: '海报' }).locator('> div > div').screenshot();
  // Shrinks the window after the picture of the poster was taken at 390. The saved file must still
  // match that picture, whatever fits the screen now.
  await page.setViewportSize({ width: 320, height: 700 });
  await button(page, '分享任务').tap();

  const { file, data, width, height } = await savePoster(page);
  expect(await difference(shown, file)).toBeLessThan(0.03);
  // Makes 3 * 374 = 1122 pixels, reckoned from the width of 390 and not from the 320 that the
  // window has by now.
  expect(width).toBe(3 * (390 - 48 + 2 * 16));
  expect(decodeQR({ data, width, height })).toBe(`${server.url}/`);
  // One pixel is enough, if each of its channels is less than 12 away. For 46, 82, 224 a pixel of
  // 50, 80, 215 is off by 4, 2 and 9; the largest is 9, so it counts.
  const hasColour = (red: number, green: number, blue: number) => {
    for (let at = 0; at < data.length; at += 4) {
      const distance = [red, green, blue].map((value, channel) => Math.abs(value - data[at + channel]!));
      if (Math.max(...distance) < 12) return true;
    }
    return false;
  };
  // One of the photo's, and the gold of the sign above the title.
  expect(hasColour(46, 82, 224)).toBe(true);
  expect(hasColour(228, 198, 140)).toBe(true);
});

test('the poster of a very long task is no larger than a canvas may be', async ({ page, server }) => {
  await enterApp(page);
  await page.evaluate(() => {
    const subTasks = Array.from({ length: 200 }, (_, index) => window.app.checkItem(`第${index + 1}件`));
    window.app.openTaskDetail(window.app.addTask('搬家', '2025-03-07', { subTasks }));
  });
  await page.getByTestId('task-detail-more').tap();
  await button(page, '分享').tap();
  await button(page, '分享任务').tap();
  const { data, width, height } = await savePoster(page);
  // The limit is on the area, 16,777,216 pixels, not on a side: a poster 1000 wide may be 16,777
  // high.
  expect(width * height).toBeLessThanOrEqual(4096 * 4096);
  // Cuts out the square at the bottom, where the code is looked for. With 500 by 30,000 pixels it
  // skips 29,500 rows of 500 * 4 bytes and leaves 1,000,000 bytes, a square of 500. It needs a
  // poster that is higher than wide, or the offset would be negative.
  const foot = data.subarray((height - width) * width * 4);
  expect(decodeQR({ data: foot, width, height: width })).toBe(`${server.url}/`);
});

test('the share sheet of the system gets the poster of a review soon enough after the touch', async ({
  page,
}) => {
  // Runs before the scripts of the page, so the app finds these functions from its start; hence it
  // has to precede `enterApp`.
  await page.addInitScript(() => {
    Object.assign(navigator, {
      canShare: () => true,
      share: async ({ title, files }: ShareData) => {
        // The title of the document carries the result out to the test. `isActive` is true only
        // for a short time after a touch, and a browser's own `share` refuses without it, so
        // "true" means that the poster was ready in time.
        document.title = `${title} ${files![0]!.type} ${navigator.userActivation.isActive}`;
      },
    });
  });
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('ShareReviewPoster'));
  await button(page, '分享这一周').tap();
  await pauseBetweenPresses(page);
  await button(page, '更多').tap();
  await expect(page).toHaveTitle('第1周回顾 image/png true');
  await expect(page.getByTestId('share-poster-modal')).toBeHidden();
});
