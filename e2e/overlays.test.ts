// What opens over a page, under a finger: sheets that make room for dialogs, menus, toasts and typing.
import type { Page } from '@playwright/test';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('overlays');

/**
 * Exact names matter because some labels contain others: '对话框' is part of '面板上的对话框', and '删除' is
 * part of '删除所有任务'. A partial match would find two buttons, and the tap would fail.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialogs = (page: Page) => page.getByRole('dialog').filter({ visible: true });

test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

test('a sheet makes room for a dialog, whose callback runs when it has gone', async ({ page }) => {
  await button(page, '底部面板').tap();
  await button(page, '面板上的对话框').tap();
  // The count alone doesn't tell which dialog is left, so the text on the next line pins it down.
  await expect(dialogs(page)).toHaveCount(1);
  await expect(dialogs(page)).toContainText('删除任务');
  // Going back dismisses the dialog without a choice, so no message may follow. The count of 0 is
  // awaited first, because a check for something hidden passes at once while the dialog is still
  // there.
  await page.evaluate(() => history.back());
  await expect(dialogs(page)).toHaveCount(0);
  await expect(page.getByRole('status')).toBeHidden();

  await button(page, '对话框').tap();
  await button(page, '删除').tap();
  await expect(page.getByRole('status')).toHaveText('已删除');
  await expect(dialogs(page)).toHaveCount(0);
});

test('a dialog asked for while a sheet still rises does not end up over it', async ({ page }) => {
  // Without the pause that a tap makes until its target rests.
  await button(page, '底部面板').dispatchEvent('click');
  // A dispatched event waits only until the button is in the DOM, not until it is still or
  // uncovered, so this click can land while the sheet is moving.
  await button(page, '面板上的对话框').dispatchEvent('click');
  // Waiting for the dialog's own button first makes the count below mean "the dialog and nothing
  // else".
  await expect(button(page, '删除')).toBeVisible();
  await expect(dialogs(page)).toHaveCount(1);
});

test('the action sheet follows the sheet that asked for it, and reports the choice', async ({ page }) => {
  await button(page, '底部面板').tap();
  await button(page, '面板上的操作菜单').tap();
  await expect(dialogs(page)).toHaveCount(1);
  await button(page, '删除所有任务').tap();
  await expect(page.getByRole('status')).toHaveText('选择了第2项');
  await expect(dialogs(page)).toHaveCount(0);
});

test('a touch beside a menu closes it and reaches nothing else', async ({ page, finger }) => {
  const opener = button(page, '弹出菜单');
  await opener.tap();
  const entry = button(page, '批量编辑');
  // Both boxes are read while the menu is open, since a hidden element has none. With an opener at
  // x 300, y 100, 70 wide and 40 high, the entry's right edge must be at 370 and its top at 144.
  const [menu, anchor] = [(await entry.boundingBox())!, (await opener.boundingBox())!];
  expect(menu.x + menu.width).toBeCloseTo(anchor.x + anchor.width);
  expect(menu.y).toBeCloseTo(anchor.y + anchor.height + 4);
  // A tap through the locator would first wait until the button itself could receive it. The
  // finger touches the bare point, whatever lies there, so the test sees where the touch ends up.
  const { x, y } = (await button(page, '对话框').boundingBox())!;
  await finger.tap({ x: x + 10, y: y + 10 });
  await expect(entry).toBeHidden();
  await expect(dialogs(page)).toHaveCount(0);

  // With a turned device its button stands elsewhere.
  await opener.tap();
  await expect(entry).toBeVisible();
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(entry).toBeHidden();
});

test('the entry sheet takes the keyboard, lets Chinese input finish, and submits a line once', async ({
  page,
}) => {
  await button(page, '输入一行').tap();
  const field = page.getByPlaceholder('清单名称');
  await expect(field).toBeFocused();
  // Sending nothing is refused, and the field must keep the focus, or the keyboard would close on
  // the user.
  await button(page, '发送').tap();
  const refusal = page.getByRole('alert');
  await expect(refusal).toHaveText('还没有输入内容哦!');
  await expect(field).toBeFocused();

  // Only the DevTools protocol can leave a composition open. The selection at 7 puts the caret
  // behind the seven characters of "xin jia". Enter must then not submit, and the inserted text
  // replaces the composition, so the value is "新家" alone.
  const input = await page.context().newCDPSession(page);
  await input.send('Input.imeSetComposition', { text: 'xin jia', selectionStart: 7, selectionEnd: 7 });
  await page.keyboard.press('Enter');
  await input.send('Input.insertText', { text: '新家' });
  await expect(field).toHaveValue('新家');
  // Both at once: on a busy machine the second could come when the sheet has gone, and press the button below.
  await Promise.all([page.keyboard.press('Enter'), page.keyboard.press('Enter')]);
  await expect(dialogs(page)).toHaveCount(0);
  // If both presses had got through and drawn a message each, this locator would match two
  // elements and fail.
  await expect(page.getByRole('status')).toHaveText('创建了“新家”');

  await button(page, '输入一行').tap();
  await expect(field).toHaveValue('');
});

test('toasts that make room before they are drawn leave nothing over the page', async ({ page }) => {
  // Both clicks run in one call inside the page, so the browser can't paint between them. Two taps
  // would give it time to.
  await button(page, '提示').evaluate((element: HTMLElement) => {
    element.click();
    element.click();
  });
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(page.getByRole('status')).toHaveCount(2);
});

test('the pill of a sync shows a tick and goes, unless the next sync has begun', async ({ page }) => {
  const pill = page.getByRole('status').filter({ hasText: '正在同步' });
  // The page's time stands still after this and moves only with runFor. The minute ahead keeps the
  // target from lying in the past of the page's clock, which pauseAt doesn't accept.
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 60_000);
  // The sync takes 1500 ms, and its tick is seen for 800 ms.
  await button(page, '同步进度').tap();
  // At 2000 ms the first sync has been done for 500 ms, so its tick is still due for 300 more. The
  // second sync begins here.
  await page.clock.runFor(2000);
  await expect(pill.locator('[data-full]')).toBeVisible();
  await button(page, '同步进度').tap();
  await expect(pill.locator('[data-full]')).toBeHidden();
  // This reaches 3000 ms: the first tick would have ended at 2300, while the second sync runs
  // until 3500. A timer left over from the first would have taken the pill away by now.
  await page.clock.runFor(1000);
  await expect(pill).toBeVisible();
  await page.clock.resume();
  await expect(pill).toBeHidden();
});

test('the page stays as it is while the keyboard opens for a sheet', async ({ page }) => {
  const heightOfPage = async () => (await page.locator('#root').boundingBox())!.height;
  await button(page, '输入一行').tap();
  await expect(page.getByPlaceholder('清单名称')).toBeFocused();
  // The lower viewport stands for the opened keyboard. Once the whole send button is in view, the
  // page's height is read a single time and must still be the old 844.
  await page.setViewportSize({ width: 390, height: 500 });
  await expect(button(page, '发送')).toBeInViewport({ ratio: 1 });
  expect(await heightOfPage()).toBe(844);
  await page.keyboard.press('Escape');
  // With the sheet closed, the page must follow the viewport again; polling allows for it to do so
  // a little later.
  await page.setViewportSize({ width: 390, height: 600 });
  await expect.poll(heightOfPage).toBe(600);
});
