// How the app is dressed: by colours and official sets, by day and by night, on every device.
import type { Page } from '@playwright/test';
import { expect } from './test.ts';
import { enterApp, goBack, openDevice, pageHasGone } from './tools/enterApp.ts';
import { choose, fourColours } from './tools/photos.ts';
import { startServer } from './tools/startServer.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, Finger, pauseBetweenPresses } from './tools/touch.ts';
import { turnWheel } from './tools/turnWheel.ts';

const test = testOnPage('app');

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

async function chooseMode(page: Page, name: string): Promise<void> {
  await button(page, /^主题模式/).tap();
  await page.getByRole('dialog', { name: '主题模式' }).getByRole('button', { name }).tap();
}

test('the app gets dark at the time that was chosen, or with the system, in the colour that was chosen', async ({
  page,
  finger,
}) => {
  // Installed before the app loads, so that the app starts with this time: ten minutes before the
  // hour that is chosen below.
  await page.clock.install({ time: new Date('2027-01-31T22:20:00+08:00') });
  const html = page.locator('html');
  await enterApp(page);
  await page.getByRole('tab', { name: '我的' }).tap();
  await button(page, /^主题/).tap();
  await page.getByRole('group', { name: '深色默认色' }).getByRole('button', { name: '海蓝' }).tap();
  // The colour is meant for the dark, so choosing it by day must not change the mode.
  await expect(html).toHaveAttribute('data-theme', 'light');

  await chooseMode(page, '定时');
  await button(page, '深色开始 19:00').tap();
  const clock = page.getByRole('dialog', { name: '深色开始' });
  await turnWheel(finger, clock.getByRole('spinbutton', { name: '时' }), '22');
  await turnWheel(finger, clock.getByRole('spinbutton', { name: '分' }), '30');
  await button(page, '确定').tap();
  await expect(button(page, '深色开始 22:30')).toBeVisible();
  await expect(html).toHaveAttribute('data-theme', 'light');
  // Eleven minutes, from 22:20 to past 22:31. The app has to change by itself, without a reload or
  // a touch.
  await page.clock.runFor('11:00');
  await expect(html).toHaveAttribute('data-theme', 'dark');
  await expect(html).toHaveAttribute('style', /--main: #3F55EC/);

  await chooseMode(page, '跟随系统');
  // The system is still light here, so the app leaves the dark that the timer had brought.
  await expect(html).toHaveAttribute('data-theme', 'light');
  await page.emulateMedia({ colorScheme: 'dark' });
  await expect(html).toHaveAttribute('data-theme', 'dark');

  // Without a light theme 自然 can't be used: the app asks for one, and the mode stays 深色 even after
  // the way to the choice was taken.
  await page.evaluate(() => window.app.changeSettings({ themeId: null, themeMode: 'dark' }));
  await chooseMode(page, '自然');
  await expect(page.getByRole('dialog')).toContainText('还没有设置浅色主题');
  await button(page, '去选择').tap();
  await expect(button(page, /^主题模式/)).toContainText('深色');
});

/** Its wallpaper has come since the last restart. */
const wearsTheTide = (page: Page) =>
  expect
    .poll(() =>
      page.evaluate(() => {
        // An image counts only if it was drawn after the last restart, and has really loaded: one
        // that failed has a natural width of 0.
        const wallpaper = [...document.images].find(({ src }) => src.includes('/official/tide-day'));
        return wallpaper && !wallpaper.dataset.old && wallpaper.naturalWidth > 0;
      }),
    )
    .toBe(true);

/** The app draws everything anew; what is there by now doesn't count any more. */
const restart = (page: Page, way: 'restart' | 'resetData') =>
  page.evaluate(async (name) => {
    // Marks the elements and not their addresses, so the same wallpaper counts again once the app
    // has drawn a new element for it.
    for (const image of document.images) image.dataset.old = 'true';
    await window.app[name]();
  }, way);

test('an official set is worn on every device, after a reset too, and without the server', async ({
  browser,
  serverOptions,
}) => {
  test.slow();
  // A server of its own, because the test stops it before the end; the one of the worker is shared
  // with other tests.
  const server = await startServer(serverOptions);
  const account = server.backend.accounts.create();
  const openWithPictures = async () => {
    const page = await openDevice(browser, server, account);
    // While calls are caught, the browser keeps no pictures.
    await page.unrouteAll();
    return page;
  };
  // Two devices of one account: the set is chosen on the phone and has to reach the tablet through
  // the server.
  const phone = await openWithPictures();
  const tablet = await openWithPictures();

  await phone.evaluate(() => window.app.openPage('SetThemePage'));
  await button(phone, '潮汐').tap();
  const week = phone.getByText('周', { exact: true }).last();
  await expect(week).toBeVisible();
  // A page that is still coming in would move under the swipe.
  await expect(phone.locator('[data-phase=entering]')).toHaveCount(0);
  await pauseBetweenPresses(phone);
  await (await Finger.on(phone)).swipe({ x: 330, y: 400 }, { x: 60, y: 400 });
  await expect(week).toHaveAttribute('data-shown');
  await button(phone, '深色').tap();
  // Changing to the dark look must not lead back to the first picture of the preview.
  await expect(week).toHaveAttribute('data-shown');

  // An answer that can't be stored
  const broken = { _id: '000000000000000000020002', updatedAt: 'yesterday' };
  const answer = { json: { statusCode: '10000', data: { light: broken, dark: broken } } };
  // Just the first request gets this answer. The second press goes through to the server, which
  // shows that a failure leaves the button usable.
  await phone.route('**/applySet', (route) => route.fulfill(answer), { times: 1 });
  await button(phone, '使用这套').tap();
  await expect(phone.getByText('应用失败，请稍后重试')).toBeVisible();
  await pauseBetweenPresses(phone);
  await button(phone, '使用这套').tap();
  await expect(phone.getByText('套装应用成功')).toBeVisible();
  await pageHasGone(phone);
  await expect(button(phone, '潮汐')).toHaveAttribute('aria-pressed', 'true');
  const swatches = phone.getByRole('group', { name: /默认色/ });
  // With an official set on, none of the 12 colours may look chosen.
  await expect(swatches.getByRole('button', { pressed: false })).toHaveCount(12);
  await wearsTheTide(phone);

  const settings = () => server.backend.records.list(account, 'Preference')[0];
  // The tablet may reload only once the choice has arrived at the server; otherwise it could fetch
  // the old settings.
  await expect.poll(() => settings()?.themeId).toBe('000000000000000000020002');
  await tablet.reload();
  await wearsTheTide(tablet);
  await restart(tablet, 'resetData');
  await wearsTheTide(tablet);
  // From here on nothing can be fetched, so the wallpaper has to come from what the tablet has
  // kept.
  await server.stop();
  await restart(tablet, 'restart');
  await wearsTheTide(tablet);
});

test('“back” drops the colour that was being chosen, and a wallpaper that is uploaded too late for its theme', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  await page.evaluate(() => {
    window.app.addThemes('');
    window.app.openPage('CustomThemeListPage');
  });
  await button(page, '主题 1').tap();
  await button(page, /^主题色 #/).tap();
  const sheet = page.getByRole('dialog', { name: '主题色' });
  // A trial tap presses nothing, but waits until the button stands still. Only then is the slider
  // where it will be touched.
  await sheet.getByRole('button', { name: '取消' }).tap({ trial: true });
  const hue = await centreOf(sheet.getByRole('slider', { name: '色相' }));
  await finger.swipe(hue, { ...hue, x: hue.x - 60 });
  // The old colour has gone from the sheet, so there is a change for “back” to drop.
  await expect(sheet.getByText('#3E9B5F')).toBeHidden();
  await pauseBetweenPresses(page);
  await sheet.getByRole('button', { name: /^主题色/ }).tap();
  const digits = page.getByRole('textbox', { name: '主题色' });
  await expect(digits).toBeFocused();
  // Each press closes one layer: the first the field for the digits, the second the sheet with the
  // unsaved colour.
  await page.keyboard.press('Escape');
  await expect(digits).toBeHidden();
  await page.keyboard.press('Escape');
  await expect(sheet).toBeHidden();
  await expect(button(page, '主题色 #3E9B5F')).toBeVisible();

  // A handler that does nothing leaves the request without an answer, so the upload is still
  // running when the page is left.
  await page.route('**/themePhone/**', () => {});
  await choose(page, button(page, '添加背景图'), await fourColours(600, 800));
  await button(page, '完成裁剪').tap();
  await expect(page.getByRole('progressbar', { name: '上传中' })).toBeVisible();
  await goBack(page);
  await button(page, '主题 1').tap();
  // The button to add a picture is still there, so the theme has not taken the wallpaper.
  await expect(button(page, '添加背景图')).toBeVisible();
});
