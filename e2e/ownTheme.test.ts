// A theme of the user's own, from the first colour to the second device.
import type { Page } from '@playwright/test';
import { goBack, openDevice, pageHasGone } from './tools/enterApp.ts';
import { choose, fourColours } from './tools/photos.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, Finger, pauseBetweenPresses } from './tools/touch.ts';
import { expect } from './test.ts';

const test = testOnPage('app');

/**
 * `exact` has no effect on a regular expression, so patterns that must match from the start carry
 * their own anchor.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

async function rename(page: Page, title: string): Promise<void> {
  // The button's name also holds the current title, as in '远山·昼 修改主题名称', so the pattern leaves the
  // title open. Waiting at the end until the sheet is hidden keeps it out of the way of the
  // caller's next tap.
  await button(page, /修改主题名称/).tap();
  const sheet = page.getByRole('dialog', { name: '修改主题名称' });
  await sheet.getByRole('textbox').fill(title);
  await sheet.getByRole('button', { name: '发送' }).tap();
  await expect(sheet).toBeHidden();
}

test('a theme of one’s own is made by finger, survives what happens meanwhile, and is worn on every device', async ({
  browser,
  server,
}) => {
  // Triples the time limit, as one test walks through two devices and many pauses.
  test.slow();
  const { accounts, records } = server.backend;
  const account = accounts.create();
  accounts.bind(account, { kind: 'phone', value: '13900022001' }, {});
  const phone = await openDevice(browser, server, account);
  const finger = await Finger.on(phone);
  await phone.evaluate(() => window.app.openPage('SetThemePage'));
  await button(phone, '添加').tap();
  await expect(button(phone, '保存')).toBeDisabled();
  await pauseBetweenPresses(phone);

  // One colour by finger, which makes all others
  await button(phone, /^主题色 #/).tap();
  const colors = phone.getByRole('dialog', { name: '主题色' });
  // A trial tap makes all the checks of a tap without tapping, so it returns when the dialog has
  // come to rest. Measured earlier, the slider's centre could be out of date by the time the
  // finger arrives.
  await colors.getByRole('button', { name: '保存' }).tap({ trial: true });
  const hue = await centreOf(colors.getByRole('slider').last());
  await finger.swipe(hue, { ...hue, x: hue.x - 60 });
  await pauseBetweenPresses(phone);
  await colors.getByRole('button', { name: '保存' }).tap();
  await expect(colors).toBeHidden();
  // The colour where the swipe ends isn't predicted; it is enough that the button with this value
  // has gone.
  await expect(button(phone, '主题色 #FA4778')).toBeHidden();

  // Another by its digits
  await button(phone, '查看全部配色').tap();
  await button(phone, /^一级 #/).tap();
  const ink = phone.getByRole('dialog', { name: '一级' });
  await ink.getByRole('button', { name: '保存' }).tap({ trial: true });
  await ink.getByRole('button', { name: /^一级 #/ }).tap();
  // The digits are typed without "#", yet the button's name shows them as "#204060". The field is
  // looked up on the whole page, not inside the colour dialog.
  await phone.getByRole('textbox', { name: '一级' }).fill('204060');
  await button(phone, '完成').tap();
  await pauseBetweenPresses(phone);
  await ink.getByRole('button', { name: '保存' }).tap();
  await expect(ink).toBeHidden();
  await expect(button(phone, '一级 #204060')).toBeVisible();

  // A photo, at the second attempt
  await phone.route('**/getStsToken', (route) => route.abort());
  await choose(phone, button(phone, '添加背景图'), await fourColours(600, 800));
  await button(phone, '完成裁剪').tap();
  await expect(phone.getByText('等待网络')).toBeVisible();
  await phone.unroute('**/getStsToken');
  // Lifting the block alone tells the page nothing. Going offline and back makes the browser fire
  // its "online" event.
  await phone.context().setOffline(true);
  await phone.context().setOffline(false);
  await phone.getByRole('switch', { name: '背景模糊' }).tap();
  await rename(phone, '夜里的海');

  // Another theme arrives, and the evening
  await phone.evaluate(() => {
    // One empty address makes one theme without a wallpaper, titled '主题 1'; the end of the test
    // looks for it. Both changes come while the edited theme is still unsaved, and neither may
    // undo the edits.
    window.app.addThemes('');
    window.app.changeSettings({ themeMode: 'dark' });
  });
  await expect(phone.locator('html')).toHaveAttribute('data-theme', 'dark');
  await expect(button(phone, '一级 #204060')).toBeVisible();
  await expect(phone.getByRole('switch', { name: '背景模糊' })).toBeChecked();
  await phone.evaluate(() => window.app.changeSettings({ themeMode: 'light' }));
  await button(phone, '保存').tap();
  await expect(phone.getByText('保存成功')).toBeVisible();
  await pauseBetweenPresses(phone);

  // Another title makes the theme worth saving again. The old one is put back before the theme is
  // applied, because the server's record is later compared with it.
  await rename(phone, '海');
  await expect(button(phone, '保存')).toBeEnabled();
  await rename(phone, '夜里的海');
  await button(phone, '应用').tap();
  await expect(button(phone, '应用')).toBeDisabled();
  await expect(phone.locator('html')).toHaveAttribute('style', /--title: #204060/);

  // The refusal depends on the theme being worn, which is why the deletion is tried again only
  // after another theme has been chosen.
  await button(phone, '删除').tap();
  await expect(phone.getByText('不能删除正在使用的主题')).toBeVisible();

  // Whoever leaves the app for another device finds everything there
  await phone.evaluate(() => {
    // The document's own property hides the getter on its prototype. It can't be redefined, so
    // this page counts as hidden for the rest of the test.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  // Undefined until the account's preference has reached the server. The poll below then finds no
  // matching theme and tries again, until both records are there and belong together.
  const slot = () => records.list(account, 'Preference')[0]?.themeId;
  await expect
    .poll(() => records.list(account, 'Theme').find(({ _id }) => _id === slot())?.title)
    .toBe('夜里的海');
  // The tablet shares only the account with the phone, so colour and photo must come by way of the
  // server. The photo shows that the second upload got through.
  const tablet = await openDevice(browser, server, account);
  await expect(tablet.locator('html')).toHaveAttribute('style', /--title: #204060/);
  await expect(tablet.locator('img[src*="themePhone"]').first()).toBeAttached();

  // Once another one has its slot
  await goBack(phone);
  // Takes the light slot away from the user's theme; '应用' becoming enabled again shows that it is
  // no longer worn.
  await phone.getByRole('group', { name: '浅色默认色' }).getByRole('button', { name: '海蓝' }).tap();
  await button(phone, '夜里的海').tap();
  await expect(button(phone, '应用')).toBeEnabled();
  await pauseBetweenPresses(phone);
  await button(phone, '删除').tap();
  await pauseBetweenPresses(phone);
  await button(phone, '确定').tap();
  await pageHasGone(phone);
  await expect(button(phone, '主题 1')).toBeVisible();
  await expect(button(phone, '夜里的海')).toBeHidden();

  // An official one is a beginning too
  await phone.evaluate(() => window.app.openPage('ThemeMarketDetailPage'));
  await button(phone, '基于此主题自定义').tap();
  await expect(button(phone, '远山·昼 修改主题名称')).toBeVisible();
  await expect(button(phone, '删除背景图')).toBeVisible();
  // An unchanged copy of an official theme leaves nothing to save.
  await expect(button(phone, '保存')).toBeDisabled();
});
