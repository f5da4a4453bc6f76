// Everything about a task, changed by finger on its page, and found on the user's other device.
import type { Page } from '@playwright/test';
import { MEMBER_STATUS } from '../server/lists/SharedLists.ts';
import { enterApp, openDevice, openInbox, openList, signInByEmail } from './tools/enterApp.ts';
import { expect, test } from './test.ts';

const ADDRESS = 'fields@example.com';
/** Milliseconds until an address may get its next code. */
const PAUSE = 60_000;

let passed = 0;

test.use({ serverOptions: { clock: () => Date.now() + passed } });

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name });
const openTask = (page: Page, title: string) =>
  page
    .getByTestId('task-row')
    .and(page.getByLabel(title, { exact: true }))
    .tap();

test('each field of a task can be changed, and the other device shows all of it', async ({
  page,
  browser,
  server,
}) => {
  test.slow();
  const { accounts, records } = server.backend;
  const onServer = () => {
    const account = accounts.find({ kind: 'email', value: ADDRESS })!;
    return records.list(account, 'TaskV1')[0];
  };
  await enterApp(page);
  await signInByEmail(page, server, ADDRESS);
  await openInbox(page);
  await page.getByTestId('create-task-fab').tap();
  await expect(page.getByTestId('create-task-input')).toBeFocused();
  await page.keyboard.type('买牛奶');
  await page.getByTestId('create-task-send').tap();
  await openTask(page, '买牛奶');

  await page.getByText('买牛奶', { exact: true }).last().tap();
  await page.getByPlaceholder('做点什么好呢？').fill('买牛奶和面包');
  await page.keyboard.press('Enter');
  await button(page, /^优先级/).tap();
  await button(page, '高优先级').tap();
  await button(page, /^标签/).tap();
  await button(page, '新建标签').tap();
  await page.getByRole('textbox', { name: '标签名' }).fill('家人');
  await page.keyboard.press('Enter');
  await button(page, '家人').tap();
  await button(page, /^时间/).tap();
  // The sheet of the tag may still be on its way out.
  await sheet(page, '日期').getByRole('button', { name: '确定' }).tap();
  await expect(sheet(page, '编辑标签')).toBeHidden();
  await button(page, /^提醒/).tap();
  await button(page, '当天(08:00)').tap();
  await page.getByPlaceholder('添加子任务').fill('全脂的');
  await page.getByPlaceholder('这里输入描述...').fill('要两盒');
  await page.getByPlaceholder('这里输入描述...').blur();
  await page.reload();
  await expect.poll(() => onServer()?.detail).toBe('要两盒');

  const other = await (await browser.newContext()).newPage();
  await enterApp(other);
  passed += PAUSE;
  await signInByEmail(other, server, ADDRESS);
  await openInbox(other);
  await openTask(other, '买牛奶和面包');
  for (const row of ['优先级 高优先级', '标签 家人', '时间 今天', '提醒 当天(08:00)'])
    await expect(other.getByRole('button', { name: row })).toBeVisible();
  await expect(other.getByRole('textbox', { name: '子任务', exact: true })).toHaveValue('全脂的');
  await expect(other.getByPlaceholder('这里输入描述...')).toHaveValue('要两盒');
});

const note = (page: Page) => page.getByPlaceholder('这里输入描述...');
/** Whoever turns to a window hears of the others. */
const turnTo = (page: Page) => page.evaluate(() => window.dispatchEvent(new Event('focus')));

test('what two members of a list write into one description stands there once, for both, also after a restart', async ({
  browser,
  server,
}) => {
  test.slow();
  const { accounts, lists, records } = server.backend;
  const [she, he] = [accounts.create(), accounts.create()];
  const list = lists.create(she, '家务');
  lists.setStatus(list, he, MEMBER_STATUS.JOINED);
  const [phone, laptop] = [await openDevice(browser, server, she), await openDevice(browser, server, he)];
  const write = async (device: Page, words: string) => {
    await note(device).focus();
    await device.keyboard.press('Control+End');
    await device.keyboard.insertText(words);
  };
  const onServer = () => records.inList(list, 'TaskV1')[0]?.detail;

  await openList(phone, '家务');
  await phone.getByTestId('create-task-fab').tap();
  await expect(phone.getByTestId('create-task-input')).toBeFocused();
  await phone.keyboard.type('去超市');
  await phone.getByTestId('create-task-send').tap();
  await openTask(phone, '去超市');
  await write(phone, '牛奶、鸡蛋');
  await note(phone).blur();
  await expect.poll(onServer).toBe('牛奶、鸡蛋');
  await openList(laptop, '家务');
  await turnTo(laptop);
  await openTask(laptop, '去超市');
  await expect(note(laptop)).toHaveValue('牛奶、鸡蛋');

  await laptop.context().setOffline(true);
  await write(phone, '、面包、退烧药');
  await note(phone).blur();
  await write(laptop, '、啤酒');
  await expect.poll(onServer).toBe('牛奶、鸡蛋、面包、退烧药');
  await laptop.context().setOffline(false);
  await Promise.all([write(phone, '、盐'), write(laptop, '、糖')]);
  await Promise.all([note(phone).blur(), note(laptop).blur()]);

  const words = ['牛奶', '鸡蛋', '面包', '退烧药', '啤酒', '盐', '糖'].toSorted();
  for (const device of [phone, laptop, phone]) {
    await expect(async () => {
      await turnTo(device);
      expect((await note(device).inputValue()).split(/[、\n]/u).toSorted()).toEqual(words);
    }).toPass();
  }
  await laptop.reload();
  await openList(laptop, '家务');
  await openTask(laptop, '去超市');
  expect((await note(laptop).inputValue()).split(/[、\n]/u).toSorted()).toEqual(words);
});
