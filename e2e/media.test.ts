// Photos from the user's library, under a finger.
import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { openDevice } from './tools/enterApp.ts';
import { choose, difference, fourColours } from './tools/photos.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, type Point } from './tools/touch.ts';

const test = testOnPage('controls');

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const cropper = (page: Page) => page.getByRole('dialog', { name: '移动和缩放' });

test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

/**
 * The width of the file in pixels, whatever size it is drawn at. It tells which of two photos the
 * cropper holds.
 */
const widthOf = (image: HTMLImageElement) => image.naturalWidth;
/**
 * Only the start of such a file with no picture behind it, enough for the app to turn it down and
 * ask for a JPG.
 */
const HEIC = { name: 'photo.heic', mimeType: 'image/heic', buffer: Buffer.from('\0\0\0\x18ftypheic') };

test('an avatar shows exactly what lay under the frame', async ({ page, finger }) => {
  await choose(page, button(page, '选择头像'), await fourColours());
  const frame = page.getByTestId('crop-frame');
  const { x, y } = await centreOf(frame);
  // Points are given relative to the middle of the frame, so the gestures hold wherever the layout
  // puts it.
  const side = (dx: number, dy: number) => ({ x: x + dx, y: y + dy });
  // The fingers go from 40 to 70 pixels off the middle on both axes, a spread of 1.75 times. With
  // the swipe that follows, the cut is neither centred nor at its first scale, so a result that
  // ignored the gestures would differ.
  await finger.pinch([side(-40, -40), side(40, 40)], [side(-70, -70), side(70, 70)]);
  await finger.swipe(side(0, 0), side(40, -70));
  // Long enough for what springs back.
  await page.waitForTimeout(1000);
  // Taken before the cut, because the cropper closes afterwards. The style hides what the frame
  // draws over the photo, which the result doesn't contain.
  const seen = await frame.screenshot({ style: '[data-testid="crop-frame"]::after { display: none }' });

  await button(page, '完成裁剪').tap();
  const result = page.getByRole('img', { name: '裁剪结果' });
  await expect(result).toBeVisible();
  // The image is fetched inside the page, where its address is valid. The bytes come back as a
  // plain array of numbers because evaluate serialises what it returns.
  const bytes = await result.evaluate(async (image: HTMLImageElement) => {
    const content = await (await fetch(image.src)).arrayBuffer();
    return [...new Uint8Array(content)];
  });
  // A small remainder is allowed, as the screenshot and the result are drawn and encoded
  // separately.
  expect(await difference(seen, Buffer.from(bytes))).toBeLessThan(0.002);
  await expect(cropper(page)).toBeHidden();
});

test('several photos are cut one after the other, until the user leaves one', async ({ page }) => {
  const photo = await fourColours(600, 800);
  const results = page.getByRole('img', { name: '裁剪结果' });
  // Four photos are one more than allowed, and the notice has to be closed before the next choice.
  await choose(page, button(page, '选择壁纸'), photo, photo, photo, photo);
  await expect(page.getByText('本次选择数量不能大于3')).toBeVisible();
  await page.getByRole('dialog', { name: '提示' }).getByRole('button').tap();

  // The HEIC file is refused but doesn't hold up the others. The remaining two differ in width,
  // 600 and 400, so the cropper shows which one's turn it is.
  await choose(page, button(page, '选择壁纸'), HEIC, photo, await fourColours(400, 800));
  await expect(page.getByText('请先转换为 JPG')).toBeVisible();
  await button(page, '完成裁剪').tap();
  // The second photo comes while the first one leaves.
  await expect.poll(() => cropper(page).locator('img').evaluate(widthOf)).toBe(400);
  // The first photo is already cut, but results are handed over only when the whole round ends.
  // Going back ends it at the second photo and keeps the one that was finished.
  await expect(results).toHaveCount(0);
  await page.goBack();
  await expect(cropper(page)).toBeHidden();
  await expect(results).toHaveCount(1);

  // The wait starts before the tap, or the event could pass unheard.
  const chooser = page.waitForEvent('filechooser');
  await button(page, '选择壁纸').tap();
  // This is the event an input fires when the user closes the file picker without choosing. It
  // clears the result of the round before.
  await (await chooser).element().dispatchEvent('cancel');
  await expect(results).toHaveCount(0);
});

test('pictures are turned, zoomed, kept and deleted in the viewer', async ({ page, finger }) => {
  await button(page, '预览 3 张图片').tap();
  const viewer = page.getByRole('dialog', { name: '图片预览' });
  const position = viewer.locator('header b');
  // Pages that are out of view are inert, so this normally matches a single picture.
  const picture = viewer.locator('div:not([inert]) > div > img');
  // The one that leaves stays within reach until the next one rests.
  const places = () =>
    picture.evaluateAll((images) => images.map((image) => image.getBoundingClientRect().x));
  const expectAtRest = async (text: string) => {
    await expect(position).toHaveText(text);
    // Exactly one picture at x 0 means that the turn is over. While two are within reach the list
    // has two entries and the poll goes on.
    await expect.poll(places).toEqual([0]);
  };
  await expect(position).toHaveText('2/3');
  const [here, there] = [100, 300].map((x) => ({ x, y: 420 })) as [Point, Point];
  await finger.swipe(there, here);
  await expectAtRest('3/3');
  // From the last picture the same stroke leads round to the first.
  await finger.swipe(there, here);
  await expectAtRest('1/3');

  await finger.tap(here);
  // Two taps in quick succession zoom, as below. Waiting for the effect of the first one keeps
  // these two single.
  await expect(position).toBeHidden();
  await finger.tap(here);
  await expect(position).toBeVisible();

  const width = async () => Math.round((await picture.boundingBox())!.width);
  await expect.poll(width).toBe(390);
  await finger.tap(here);
  await finger.tap(here);
  // A double tap enlarges the picture 2.5 times: 390 pixels become 975.
  await expect.poll(width).toBe(975);
  // Now a finger carries the picture instead of turning the page. It rests before it goes: a browser takes the tap that
  // follows a flick at once for its end.
  await finger.down(there);
  await finger.glide(there, here);
  await page.waitForTimeout(300);
  await finger.up();
  await expect(position).toHaveText('1/3');

  const download = page.waitForEvent('download');
  await button(page, '保存到相册').tap();
  expect((await download).suggestedFilename()).toMatch(/^Kestova_/);
  await expect(page.getByText('已下载图片')).toBeVisible();

  await button(page, '删除图片').tap();
  const question = page.getByRole('dialog', { name: '警告' });
  await expect(question).toBeVisible();
  // It would turn to the last picture, and the question would then seem to be about that one.
  await page.keyboard.press('ArrowLeft');
  await question.getByRole('button', { name: '确定' }).tap();
  await expect(question).toBeHidden();
  // The next picture moves into the place of the deleted one, so the position stays 1 while the
  // count drops from 3 to 2.
  await expect(position).toHaveText('1/2');
  await finger.swipe({ x: 200, y: 300 }, { x: 200, y: 600 });
  await expect(viewer).toBeHidden();
});

test('pictures of an entry: added, tried again, made the cover, deleted', async ({ page, finger }) => {
  const grid = page.getByRole('figure').filter({ hasText: 'of a journal entry' });
  // Anchored at the start, so that the button 添加图片 isn't counted as a picture.
  const pictures = grid.getByRole('button', { name: /^图片/ });
  const shown = () =>
    grid.locator('img').evaluateAll((images) => images.map((image) => image.getAttribute('src')));
  await expect(pictures).toHaveCount(2);
  const photo = await fourColours(600, 800);
  await choose(page, grid.getByRole('button', { name: '添加图片' }), photo, photo);
  await expect(pictures).toHaveCount(4);
  await grid.getByRole('button', { name: '重新上传' }).tap();
  await expect(grid.getByRole('button', { name: '重新上传' })).toBeHidden();
  // The bar must be seen before it is seen to go, since toBeHidden would also pass before the
  // upload had begun.
  await expect(grid.getByRole('progressbar')).toBeVisible();
  await expect(grid.getByRole('progressbar')).toBeHidden();

  const [first, , third, fourth] = await shown();
  const at = await centreOf(pictures.nth(2));
  // Start and end are the same point: a long press without a move brings the menu and leaves the
  // order alone.
  await finger.dragAfterLongPress(at, at, 50);
  await button(page, '设为封面').tap();
  // The new cover goes to the front and the old one becomes second.
  await expect.poll(async () => (await shown()).slice(0, 2)).toEqual([third, first]);

  await pictures.first().tap();
  await button(page, '删除图片').tap();
  await page.getByRole('dialog', { name: '警告' }).getByRole('button', { name: '确定' }).tap();
  await page.keyboard.press('Escape');
  await expect(pictures).toHaveCount(3);
  // The addresses identify the pictures, so this shows that deleting the cover left the last one
  // in place.
  expect((await shown()).at(-1)).toBe(fourth);
});

test('a picture that arrives while the user is asked about it is the one that goes, alone', async ({
  page,
}) => {
  const grid = page.getByRole('figure').filter({ hasText: 'of a form' });
  const pictures = grid.getByRole('button', { name: /^图片/ });
  const viewer = page.getByRole('dialog', { name: '图片预览' });
  const uploaded = grid.getByRole('status');
  const question = page.getByRole('dialog', { name: '警告' });
  const photo = await fourColours(600, 800);
  await choose(page, grid.getByRole('button', { name: '添加图片' }), photo, photo, photo);
  // Opens the third photo while uploads are still under way. Its place changes from 3 to 2 under
  // the open question, so a deletion by the old position would miss it.
  await pictures.nth(2).tap();
  await button(page, '删除图片').tap();
  await expect(uploaded).toHaveText('2');
  // It has overtaken the second one, which was refused.
  await expect(viewer.locator('header b')).toHaveText('2/3');
  await question.getByRole('button', { name: '确定' }).tap();
  await expect(uploaded).toHaveText('1');
  await page.keyboard.press('Escape');
  await expect(pictures).toHaveCount(2);

  await grid.getByRole('button', { name: '重新上传' }).tap();
  await pictures.first().tap();
  await button(page, '删除图片').tap();
  // Confirms only after the retried photo has arrived, so that the arrival falls within the
  // question. One uploaded picture must then remain.
  await expect(uploaded).toHaveText('2');
  await question.getByRole('button', { name: '确定' }).tap();
  await expect(uploaded).toHaveText('1');

  // Without a picture the viewer closes, and a new one doesn't open it.
  await button(page, '删除图片').tap();
  await question.getByRole('button', { name: '确定' }).tap();
  await expect(viewer).toBeHidden();
  await choose(page, grid.getByRole('button', { name: '添加图片' }), photo);
  // Waiting for the upload first gives the viewer its occasion to open; otherwise the next check
  // would prove nothing.
  await expect(uploaded).toHaveText('1');
  await expect(viewer).toBeHidden();
});

const testUploads = testOnPage('pictures');

testUploads(
  'a photo counts as uploaded once the storage has it, whatever a proxy answers meanwhile',
  async ({ browser, server }) => {
    const account = server.backend.accounts.create();
    const phone = await openDevice(browser, server, account);
    await phone.evaluate(() => window.sync.addTask('洗照片'));
    await phone.evaluate(() => window.pictures.open('洗照片'));
    const waiting = phone.getByText('等待网络');
    // The route reads this variable at each request, so a later assignment changes the answer
    // without a new route.
    let status = 200;
    await phone.route('**/storage/**', (route) =>
      route.fulfill({ status, contentType: 'text/html', body: '<title>Maintenance</title>' }),
    );
    // The first answers are a web page with status 200. Success by status alone must not count, so
    // the photo goes on waiting.
    await choose(phone, button(phone, '添加图片'), await fourColours(600, 800));
    await expect(waiting).toBeVisible();

    const tryAgain = async () => {
      // Coming back online is what makes the app try the upload again.
      await phone.context().setOffline(true);
      await phone.context().setOffline(false);
    };
    status = 413;
    await tryAgain();
    await expect(phone.getByText('照片超过了服务器允许的大小')).toBeVisible();
    await phone.unroute('**/storage/**');
    await tryAgain();
    await expect(waiting).toBeHidden();
    const pictures = async () => {
      await phone.evaluate(() => window.sync.run());
      return server.backend.records.list(account, 'TaskV1')[0]?.attachment;
    };
    // Exactly one attachment, so the failed attempts left no duplicates. Before the first sync
    // there is no record, and the poll simply repeats.
    await expect.poll(pictures).toHaveLength(1);
  },
);

testUploads(
  'a photo with more pixels than an iPhone can draw goes up smaller',
  async ({ browser, server }) => {
    const account = server.backend.accounts.create();
    const phone = await openDevice(browser, server, account);
    await phone.evaluate(() => {
      // Makes the page take this browser for an iPhone: only the condition that WebKit on iOS
      // fulfils is answered with true. It has to be in place before a photo is chosen.
      Object.assign(CSS, { supports: (condition: string) => condition === '-webkit-touch-callout' });
      window.sync.addTask('洗照片');
      return window.pictures.open('洗照片');
    });
    // 4500 by 6000 makes 27,000,000 pixels, well above the limit of 4096 by 4096, which is
    // 16,777,216.
    await choose(phone, button(phone, '添加图片'), await fourColours(4500, 6000));
    const uploaded = async () => {
      await phone.evaluate(() => window.sync.run());
      const [address] = (server.backend.records.list(account, 'TaskV1')[0]?.attachment ?? []) as string[];
      // Only the path of the recorded address is used, put behind the storage route of the test
      // server.
      return address && `${new URL(server.url).origin}/storage/kestova${new URL(address).pathname}`;
    };
    await expect.poll(uploaded).toBeTruthy();
    const photo = await (await fetch((await uploaded())!)).arrayBuffer();
    const { width, height } = await sharp(photo).metadata();
    expect(width / height).toBeCloseTo(0.75, 2);
    // The lower bound makes sure the photo isn't shrunk more than needed. At the limit it would
    // measure about 3547 by 4729.
    expect(width * height).toBeGreaterThan(15_000_000);
    expect(width * height).toBeLessThanOrEqual(4096 * 4096);
  },
);
