// The diary: a page for each day, on every device, and the list of what was written.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { KillableChromium } from '../bench/tools/KillableChromium.ts';
import { enterApp, goBack, openDevice, pageHasGone } from './tools/enterApp.ts';
import { choose, fourColours } from './tools/photos.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf } from './tools/touch.ts';

const test = testOnPage('app');

const DAY = '2026年03月10日';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const text = (page: Page) => page.getByRole('textbox', { name: '日记正文' });
const openList = (page: Page) => page.evaluate(() => window.app.openPage('DiaryListPage'));

test('two devices without a network write on the same day: both texts can be opened on both, on that day', async ({
  browser,
  server,
}) => {
  test.slow();
  const account = server.backend.accounts.create();
  // The zones lie twelve hours apart on this date: midnight in Shanghai is noon of 9 March in New
  // York. A day kept as a moment in time would slip to the ninth on one of the two.
  const devices = [
    {
      page: await openDevice(browser, server, account, { timezoneId: 'Asia/Shanghai' }),
      written: '手机上写的',
    },
    {
      page: await openDevice(browser, server, account, { timezoneId: 'America/New_York' }),
      written: '平板上写的',
    },
  ];
  for (const { page, written } of devices) {
    await page.evaluate(() => window.app.openDiary('2026-03-10'));
    await expect(button(page, DAY)).toBeVisible();
    // The page is opened with a network and written without one, so neither device can know of the
    // other's entry when it makes its own.
    await page.context().setOffline(true);
    await text(page).tap();
    await page.keyboard.type(written);
    await button(page, '返回').tap();
    await pageHasGone(page);
  }
  for (const { page } of devices) await page.context().setOffline(false);
  // Two records must arrive. If one device overwrote the other, the count would stay at one.
  await expect.poll(() => server.backend.records.list(account, 'Diary').length).toBe(2);
  for (const { page } of devices) {
    await page.reload();
    await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
    await openList(page);
    for (const { written } of devices) {
      // The pattern is closed at both ends, so an entry that had the two texts joined would not
      // match.
      await button(page, new RegExp(`^10日 周二 ${written}$`)).tap();
      await expect(button(page, DAY)).toBeVisible();
      await expect(text(page)).toHaveValue(written);
      await goBack(page);
    }
  }
});

test('a deleted entry stays deleted, though its page was open beside the list', async ({ page, finger }) => {
  await enterApp(page);
  await page.evaluate(() => {
    window.app.addDiaries({ day: '2026-03-10', content: '晴' }, { day: '2026-03-09', content: '雨' });
  });
  await page.setViewportSize({ width: 1280, height: 844 });
  await openList(page);
  await button(page, /晴/).tap();
  await button(page, '编辑日记').tap();
  // Leaves fresh text in the open page, which must not bring the entry back when it is saved late.
  await page.keyboard.type('，有风');
  const { x, y } = await centreOf(button(page, /晴/));
  await finger.swipe({ x, y }, { x: x - 150, y });
  await button(page, '删除').tap();
  // The button under the swiped row has the same name, so the search is limited to the dialog.
  await page.getByRole('dialog', { name: '删除日记' }).getByRole('button', { name: '删除' }).tap();
  await expect(text(page)).toBeHidden();
  await expect(button(page, /晴/)).toBeHidden();

  // The page beside the list has gone on to another day: the list leads back.
  await button(page, /雨/).tap();
  await button(page, '2026年03月09日').tap();
  // A day without an entry, chosen in the page itself and not in the list. The next tap in the
  // list must still lead back to the ninth.
  await page.locator('[data-day="2026-03-08"]').tap();
  await expect(text(page)).toHaveValue('');
  await button(page, /雨/).tap();
  await expect(text(page)).toHaveValue('雨');

  // It moves into a narrow window with what was typed last.
  await button(page, '编辑日记').tap();
  await page.keyboard.type('停了');
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(text(page)).toHaveValue('雨停了');

  await button(page, '编辑日记').tap();
  // Puts thirty line breaks in as one input, enough to make the text taller than the lowered
  // window.
  await page.keyboard.insertText('\n'.repeat(30));
  await page.setViewportSize({ width: 390, height: 500 });
  // The caret stands after the last line break, so the lower edge of the field stands in for it.
  // It has to lie above the middle of the button that closes the keyboard.
  const caretIsInSight = async () => {
    const { y, height } = (await text(page).boundingBox())!;
    return y + height < (await centreOf(button(page, '收起键盘'))).y;
  };
  await expect.poll(caretIsInSight).toBe(true);
  await page.setViewportSize({ width: 390, height: 844 });
  await goBack(page);
  await expect(button(page, /雨停了/)).toBeVisible();
  await expect(button(page, /晴/)).toBeHidden();

  // On a phone that lies on its side the list gives way: the page has room for its date and the way back.
  await goBack(page);
  await page.setViewportSize({ width: 844, height: 390 });
  await button(page, '日记').tap();
  await button(page, /雨停了/).tap();
  await button(page, '返回').tap();
  await expect(text(page)).toBeHidden();
});

// Both days are shown by the same page, one after the other. With a shared undo history, Control+z
// would take the ninth apart or redo would put 'abc' into it.
test('what was undone and done again on one day stays out of the next', async ({ page }) => {
  await enterApp(page);
  await page.evaluate(() => window.app.addDiaries({ day: '2026-03-09', content: '雨' }));
  await page.evaluate(() => window.app.openDiary('2026-03-10'));
  await text(page).tap();
  await page.keyboard.type('abc');
  await button(page, DAY).tap();
  await page.locator('[data-day="2026-03-09"]').tap();
  await button(page, '编辑日记').tap();
  // One undo for each letter, enough whether the typing counts as one step or as three.
  for (const _ of 'abc') await page.keyboard.press('Control+z');
  await page.keyboard.press('Control+Shift+z');
  await expect(text(page)).toHaveValue('雨');
});

test('what was typed two seconds before the browser died is there afterwards', async ({ server }) => {
  // Both browsers run on this profile, which carries what was stored from the killed one to the
  // next.
  const profile = mkdtempSync(join(tmpdir(), 'kestova-diary-'));
  const first = await KillableChromium.start(profile);
  await first.page.goto(server.url);
  await button(first.page, '同意并继续').click();
  await expect(first.page.getByRole('tab', { name: '首页' })).toBeVisible();
  await first.page.evaluate(() => window.app.openDiary('2026-03-10'));
  await first.page.getByRole('textbox').click();
  await first.page.keyboard.type('一个字也不能丢');
  // Two real seconds with no further input. The page is neither left nor closed, so the text must
  // have been stored by the typing alone.
  await first.page.waitForTimeout(2000);
  await first.kill();

  const second = await KillableChromium.start(profile);
  await second.page.goto(server.url);
  // No consent is given this time: the profile already holds the one from the first start.
  await expect(second.page.getByRole('tab', { name: '首页' })).toBeVisible();
  await second.page.evaluate(() => window.app.openDiary('2026-03-10'));
  await expect(text(second.page)).toHaveValue('一个字也不能丢');
  await second.kill();
  // Only after the second browser is dead, which would otherwise still be using the directory.
  rmSync(profile, { recursive: true, force: true });
});

test('a picture that found no server makes its day a written one, and goes up with the next network', async ({
  page,
  context,
}) => {
  await enterApp(page);
  await page.evaluate(() => window.app.openDiary('2026-03-10'));
  // Only the request for the upload token fails. The rest of the network stays up, so the app sees
  // a server that can't be reached.
  await page.route('**/getStsToken', (route) => route.abort());
  await choose(page, button(page, '添加图片').first(), await fourColours());
  await expect(page.getByText('等待网络')).toBeVisible();
  await text(page).tap();
  await expect(text(page)).toBeEditable();
  await button(page, '返回').tap();
  await pageHasGone(page);
  await openList(page);
  const day = button(page, /记录了一张图片/);
  // A picture that failed to load has a natural width of 0, so this proves that the list really
  // draws it before any upload.
  await expect(day.locator('img')).toHaveJSProperty('naturalWidth', 1200);
  await page.unroute('**/getStsToken');
  await day.tap();
  // The token can be had again, but what is tested is the return of the network. Going off and on
  // makes the browser report it.
  await context.setOffline(true);
  await context.setOffline(false);
  await expect(button(page, '图片1')).toBeVisible();
  await expect(page.getByText('等待网络')).toBeHidden();
  await expect(page.getByRole('progressbar')).toBeHidden();
});
