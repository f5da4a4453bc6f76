// Pictures of a record, on all devices of the account.
import type { Page } from '@playwright/test';
import { openDevice } from './tools/enterApp.ts';
import { choose, fourColours } from './tools/photos.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { expect } from './test.ts';

const test = testOnPage('pictures');

const TASK = '整理照片';
/**
 * The pattern is tied to the start of the name, so "图片…" counts as a tile, while the buttons
 * "添加图片" and "删除图片", which end in the same word, don't.
 */
const tiles = (page: Page) => page.getByRole('button', { name: /^图片/ });
const progress = (page: Page) => page.getByRole('progressbar', { name: '上传中' });
/**
 * Reads the images that stand there at that moment, without waiting for more. A caller must first
 * wait until the number of tiles is right.
 */
const names = (page: Page) =>
  page
    .getByRole('dialog')
    .locator('img')
    .evaluateAll((images) => images.map((image) => image.getAttribute('src')));
const synchronise = (page: Page) => page.evaluate(() => window.sync.run());

const open = (page: Page) => page.evaluate((title) => window.pictures.open(title), TASK);

async function add(page: Page, count: number): Promise<void> {
  const photo = await fourColours(600, 800);
  // The same photo is chosen `count` times, so equal pictures must still count as separate
  // entries.
  const photos = Array.from({ length: count }, () => photo);
  await choose(page, page.getByRole('button', { name: '添加图片' }), ...photos);
}

test('the pictures of a task end up alike on two devices, whatever happens on the way', async ({
  browser,
  server,
}) => {
  test.slow();
  const account = server.backend.accounts.create();
  // Asks the server's own records, not a device. The first task record is enough, as the account
  // gets a single task; before that record has arrived, the list is empty.
  const listed = () =>
    server.backend.records.list(account, 'TaskV1').map(({ attachment }) => attachment as string[])[0] ?? [];
  const [phone, tablet] = await Promise.all([
    openDevice(browser, server, account),
    openDevice(browser, server, account),
  ]);
  await phone.evaluate((title) => window.sync.addTask(title), TASK);
  await open(phone);
  await add(phone, 3);
  await expect(tiles(phone)).toHaveCount(3);
  await expect(phone.getByRole('dialog').locator('img')).toHaveCount(3);
  // An upload may outlast the appearance of its tile. The syncs below are to carry all three
  // pictures, so they wait until no progress is shown.
  await expect(progress(phone)).toHaveCount(0);
  await synchronise(phone);
  await synchronise(tablet);
  await open(tablet);
  await expect(tiles(tablet)).toHaveCount(3);

  // One deletes while the other adds and leaves the page.
  await tiles(tablet).first().tap();
  await tablet.getByRole('button', { name: '删除图片' }).tap();
  await tablet.getByRole('dialog', { name: '警告' }).getByRole('button', { name: '确定' }).tap();
  await tablet.keyboard.press('Escape');
  await expect(tiles(tablet)).toHaveCount(2);
  await synchronise(tablet);
  // A gate for the phone's storage requests: each of them waits for this promise, so the upload
  // stays unfinished for as long as the test needs, until `goOnline` opens it.
  const { promise: isOnline, resolve: goOnline } = Promise.withResolvers<void>();
  await phone.route('**/storage/**', async (route) => {
    await isOnline;
    await route.continue();
  });
  await add(phone, 1);
  await expect(progress(phone)).toBeVisible();
  // Closing and syncing happen while the upload is still held back. The phone thereby hears of the
  // tablet's deletion with a picture of its own under way: 3 - 1 + 1 makes the 3 expected below.
  await phone.evaluate(() => window.pictures.close());
  await synchronise(phone);
  goOnline();
  await open(phone);
  await expect(tiles(phone)).toHaveCount(3);
  await expect(progress(phone)).toHaveCount(0);
  await synchronise(phone);
  await synchronise(tablet);
  await expect(tiles(tablet)).toHaveCount(3);
  expect(listed()).toHaveLength(3);
  expect((await names(tablet)).map((src) => src?.replace(/\?.*/, ''))).toEqual(
    listed().map((url) => url.replace(/^https:\/\/[^/]+/, `${new URL(server.url).origin}/storage/kestova`)),
  );

  // What finds no server waits for it, also through a restart.
  await phone.route('**/storage/**', (route) => route.abort());
  await add(phone, 2);
  await expect(phone.getByText('等待网络')).toHaveCount(2);
  // Without a handler as second argument this removes both routes of the pattern, the aborting one
  // and the earlier one with the gate. While both stood, the one added last was asked first.
  await phone.unroute('**/storage/**');
  await phone.reload();
  // The tab shows that the app has started again; `open` calls into the page and needs it there.
  await expect(phone.getByRole('tab', { name: '首页' })).toBeVisible();
  await open(phone);
  await expect(tiles(phone)).toHaveCount(5);
  // The uploads resume at a moment that the test can't know, so each look at the server's list is
  // preceded by another sync, until the 3 pictures have become 5.
  const uploaded = async () => {
    await synchronise(phone);
    return listed().length;
  };
  await expect.poll(uploaded).toBe(5);
});

test('a picture that found no server shows by itself once there is one', async ({ browser, server }) => {
  const account = server.backend.accounts.create();
  const [phone, tablet] = await Promise.all([
    openDevice(browser, server, account),
    openDevice(browser, server, account),
  ]);
  await phone.evaluate((title) => window.sync.addTask(title), TASK);
  await open(phone);
  await add(phone, 1);
  // The record lists it.
  await expect(phone.getByRole('dialog').getByRole('status')).toHaveText('1');
  await synchronise(phone);
  await synchronise(tablet);

  // Must come before the picture is opened: timers that the page sets from here on follow this
  // clock, and a minute can pass at once.
  await tablet.clock.install();
  // Set before the task is opened, so that the very first attempt to load the picture fails.
  await tablet.route('**/storage/**', (route) => route.abort());
  await open(tablet);
  const missing = tiles(tablet).locator('img[data-missing]');
  await expect(missing).toHaveCount(1);
  await tablet.unroute('**/storage/**');
  // The picture may begin to wait for a server only now.
  const afterAnotherMinute = async () => {
    await tablet.clock.runFor('01:00');
    return missing.count();
  };
  await expect.poll(afterAnotherMinute).toBe(0);
});

test('nobody elsewhere hears who looks at a picture that another member shares', async ({
  browser,
  server,
}) => {
  const account = server.backend.accounts.create();
  const device = await openDevice(browser, server, account);
  const asked: string[] = [];
  await device.route('https://elsewhere.example/**', async (route) => {
    // Notes the request before aborting it, so nothing reaches the network even when the app does
    // ask.
    asked.push(route.request().method());
    await route.abort();
  });
  await device.evaluate((title) => window.sync.addTask(title), TASK);
  // Brings the task to the server; without it there would be no record to change below.
  await synchronise(device);
  const { records } = server.backend;
  const attachment = ['https://elsewhere.example/photo.png'];
  records.change('TaskV1', records.list(account, 'TaskV1')[0]!, { attachment });
  await synchronise(device);
  await open(device);
  // Also the signal that the app has dealt with the picture. An empty list of requests checked
  // earlier might just mean that it hadn't come to that yet.
  await expect(device.getByRole('dialog').locator('img[data-missing]')).toHaveCount(1);
  expect(asked).toEqual([]);
});
