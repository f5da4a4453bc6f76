// The quick create sheet under a finger: one task after the other, none lost and none made twice.
import type { Page } from '@playwright/test';
import { enterApp } from './tools/enterApp.ts';
import { expect, test } from './test.ts';

const field = (page: Page) => page.getByTestId('create-task-input');
const send = (page: Page) => page.getByTestId('create-task-send');
const titles = (page: Page) => page.getByTestId('task-title');
const messageToMakers = (page: Page) => page.getByRole('textbox', { name: /感谢您宝贵的意见/ });

// Every test starts with the sheet open and the cursor in its field, so the tests can type at once
// without looking for the field.
test.beforeEach(async ({ page }) => {
  await enterApp(page);
  await page.getByRole('button', { name: '添加任务' }).tap();
  await expect(field(page)).toBeFocused();
});

test('Enter makes a task and waits for the next one; Chinese input may finish first; "back" keeps the title', async ({
  page,
  finger,
}) => {
  // The blanks around the title must not reach the task.
  await page.keyboard.type(' 买牛奶 ');
  await page.keyboard.press('Enter');
  await expect(titles(page)).toHaveText(['买牛奶']);
  await expect(field(page)).toHaveValue('');
  await expect(field(page)).toBeFocused();

  // Playwright's keyboard has no unfinished input, so the browser's own protocol starts one: eight
  // letters, with the cursor behind the last.
  const input = await page.context().newCDPSession(page);
  await input.send('Input.imeSetComposition', { text: 'mian bao', selectionStart: 8, selectionEnd: 8 });
  // This Enter belongs to the input method. It must not send the half-written letters as a task,
  // so the count stays at one until the finished text is there and Enter comes again.
  await page.keyboard.press('Enter');
  await expect(titles(page)).toHaveCount(1);
  await input.send('Input.insertText', { text: '买面包' });
  await page.keyboard.press('Enter');
  // The newest task stands first.
  await expect(titles(page)).toHaveText(['买面包', '买牛奶']);

  // The field is empty again after the last task, so Enter brings a message and no task without a
  // title.
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('还没有输入内容哦!');

  // The ring is for those who work by keyboard; a finger had opened the sheet.
  await page.keyboard.type('买盐');
  await page.evaluate(() => history.back());
  const add = page.getByRole('button', { name: '添加任务' });
  await expect(add).toBeFocused();
  expect(await add.evaluate((button) => button.matches(':focus-visible'))).toBe(false);

  await expect(field(page)).toBeHidden();
  await add.tap();
  await expect(field(page)).toHaveValue('买盐');
  // A press beside the sheet throws the title away, unlike the way back above, which kept it.
  await finger.tap({ x: 195, y: 100 });
  await expect(field(page)).toBeHidden();
  await add.tap();
  await expect(field(page)).toHaveValue('');
});

test('two quick presses make one task and touch nothing below the sheet', async ({ page, finger }) => {
  await page.keyboard.type('买牛奶');
  // Measured beforehand, so that no lookup comes between the presses.
  const { x, y } = (await send(page).boundingBox())!;
  const at = { x: x + 20, y: y + 20 };
  // All at once: a busy machine would stretch the time between two presses that are waited for.
  await Promise.all([finger.down(at), finger.up(), finger.down(at), finger.up()]);
  await expect(field(page)).toBeHidden();
  await expect(titles(page)).toHaveText(['买牛奶']);
  // The first press empties the field. If the second still reached the sheet, the message about
  // missing content would appear.
  await expect(page.getByRole('alert')).toBeHidden();
  // The search button of the tab bar stands there.
  await expect(page.getByRole('heading', { name: '搜索' })).toHaveCount(0);
});

test('a priority is chosen over the sheet, which then has the keyboard again', async ({ page }) => {
  const high = page.getByRole('button', { name: '高优先级' });
  await page.keyboard.type('买牛奶');
  await page.getByTestId('create-task-level').tap();
  await high.tap();
  await expect(field(page)).toBeFocused();
  await expect(field(page)).toHaveValue('买牛奶');
  // Opened a second time to see that the choice was kept and not merely closed.
  await page.getByTestId('create-task-level').tap();
  await expect(high).toHaveAttribute('aria-pressed', 'true');
});

test('without a network a task is made all the same, and is there after a restart', async ({
  page,
  context,
}) => {
  // Without an active service worker the reload below would find no page while the network is off.
  await page.evaluate(() => navigator.serviceWorker.ready);
  await context.setOffline(true);
  await page.keyboard.type('买牛奶');
  await send(page).tap();
  await expect(titles(page)).toHaveText(['买牛奶']);
  // Still offline, so both the app and the task have to come from the device.
  await page.reload();
  await expect(titles(page)).toHaveText(['买牛奶']);
});

test('what is half written is there when the page is loaded again, until it is thrown away', async ({
  page,
  context,
  finger,
}) => {
  const reopen = async () => {
    await page.reload();
    await page.getByRole('button', { name: '添加任务' }).tap();
  };
  await page.keyboard.type('买牛奶');
  await reopen();
  await expect(field(page)).toHaveValue('买牛奶');
  // Only a deliberate press beside the sheet gives up the draft; the reload before it did not.
  await finger.tap({ x: 195, y: 100 });
  await expect(field(page)).toBeHidden();
  await reopen();
  await expect(field(page)).toHaveValue('');
  // Closes the sheet, which would lie over the tabs that come next.
  await page.evaluate(() => history.back());

  const message = messageToMakers(page);
  // The parameter stands for a page, not for the global window; without an argument it is the
  // first page.
  const openFeedback = async (window = page) => {
    await window.getByRole('tab', { name: '我的' }).tap();
    await window.getByRole('button', { name: '反馈建议' }).tap();
  };
  await openFeedback();
  await message.fill('周视图里能不能');
  await page.reload();
  await openFeedback();
  await expect(message).toHaveValue('周视图里能不能');
  await page.getByRole('button', { name: '提交' }).tap();
  // Sending ends the draft. The reload that follows makes sure that it is gone from the device too
  // and not just from the field.
  await expect(message).toHaveValue('');
  await page.reload();
  await openFeedback();
  await expect(message).toBeVisible();
  await expect(message).toHaveValue('');

  await message.fill('周视图里能不能');
  // A page of the same context shares the storage, so it meets the first page as a second window
  // would.
  const other = await context.newPage();
  await other.goto('/');
  await other.getByRole('button', { name: '在此窗口中使用' }).tap();
  await expect(page.getByText('已在另一个窗口中打开')).toBeVisible();
  // As long as the form waits for another place to show it.
  await page.waitForTimeout(1500);
  await openFeedback(other);
  await expect(messageToMakers(other)).toHaveValue('周视图里能不能');
});

test('on an iPhone a text field has the focus before the press ends: later, no keyboard would come', async ({
  page,
}) => {
  // The preparation has opened the sheet already; here the press that opens it is what is tested.
  await page.evaluate(() => history.back());
  await expect(field(page)).toBeHidden();
  await page.evaluate(() => {
    // Every question of a script about browser features is now answered with yes, which makes the
    // app treat this browser as an iPhone.
    CSS.supports = () => true;
    // The listener sits on the window, so it runs after those of the elements below it but still
    // within the click. It writes down who has the focus at that moment; a focus set by a later
    // timer would leave another tag name.
    addEventListener('click', () => (document.body.dataset.focused = document.activeElement!.tagName));
  });
  await page.getByRole('button', { name: '添加任务' }).tap();
  await expect(page.locator('body')).toHaveAttribute('data-focused', 'INPUT');
  await expect(field(page)).toBeFocused();
});
