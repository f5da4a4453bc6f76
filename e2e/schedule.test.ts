// Choosing by finger what a new task takes along: a day, a clock time, a reminder, a repeat, a tag. The other device has it
// too.
import type { Locator, Page } from '@playwright/test';
import { formatDateToYMD } from '../src/core/dates/day.ts';
import { glyphs } from '../src/ui/icons/glyphs.ts';
import { expect, test } from './test.ts';
import { enterApp, openInbox, signInByEmail } from './tools/enterApp.ts';
import { centreOf, Finger } from './tools/touch.ts';
import { ROW_HEIGHT, turnWheel } from './tools/turnWheel.ts';

const ADDRESS = 'dates@example.com';
/** Milliseconds until an address may get its next code. */
const PAUSE = 60_000;

let passed = 0;

test.use({ serverOptions: { clock: () => Date.now() + passed } });

/** The first words are enough: a row tells its value too. */
const button = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name: new RegExp(`^${name}(\\s|$)`) });

const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title }).first();

async function beginTask(page: Page, title: string): Promise<Locator> {
  await button(page, '添加任务').tap();
  await expect(page.getByTestId('create-task-input')).toBeFocused();
  await page.keyboard.type(title);
  await page.getByTestId('create-task-time').tap();
  return page.getByRole('dialog', { name: '日期' });
}

/** In the month that a calendar shows. */
const day = (calendar: Locator, date: Date) =>
  calendar.locator(`:not([inert]) > [role="grid"] [data-day="${formatDateToYMD(date)}"]`);

test('a task takes its day, clock time, reminder and tag along, a repeat its days and its end', async ({
  page,
  browser,
  finger,
  server,
}) => {
  test.slow();
  const { accounts, records } = server.backend;
  const tasksOnServer = () =>
    records.list(accounts.find({ kind: 'email', value: ADDRESS })!, 'TaskV1').length;
  const now = new Date();
  const inNextMonth = (date: number) => new Date(now.getFullYear(), now.getMonth() + 1, date);
  const month = formatDateToYMD(inNextMonth(1)).slice(0, 7);
  await enterApp(page);
  await signInByEmail(page, server, ADDRESS);
  await openInbox(page);

  const sheet = await beginTask(page, '看窗帘布料');
  await button(sheet, '下个月').tap();
  await day(sheet, inNextMonth(15)).tap();
  await button(sheet, '时间').tap();
  const clock = page.getByRole('dialog', { name: '时间' });
  await turnWheel(finger, clock.getByRole('spinbutton', { name: '时' }), '09');
  await turnWheel(finger, clock.getByRole('spinbutton', { name: '分' }), '30');
  await button(clock, '确定').tap();
  await expect(button(sheet, '提醒')).toContainText('准时');
  await button(sheet, '提醒').tap();
  await button(page, '提前30分钟').tap();
  await expect(button(sheet, '提醒')).toContainText('提前30分钟');
  await button(sheet, '确定').tap();
  await page.getByTestId('create-task-tag').tap();
  await button(page, '新建标签').tap();
  await page.getByRole('textbox', { name: '标签名' }).fill('新家');
  await page.keyboard.press('Enter');
  await button(page, '新家').tap();
  await page.getByTestId('create-task-send').tap();
  const due = `${month.slice(5)}月15日 09:30`;
  await expect(button(page, '未来')).toContainText('1');
  await expect(card(page, '看窗帘布料')).toContainText(due);
  await expect(card(page, '看窗帘布料')).toContainText('新家');
  await expect(card(page, '看窗帘布料')).toContainText(String.fromCodePoint(glyphs.icon_bell));

  await beginTask(page, '浇花');
  await button(sheet, '重复').tap();
  await button(page, '自定义').tap();
  const repeat = page.getByRole('dialog', { name: '重复' });
  const interval = repeat.getByRole('spinbutton', { name: '间隔' });
  const start = await centreOf(interval);
  // On its first row a wheel can't be pulled down, and neither can the sheet by it.
  await finger.swipe(start, { x: start.x, y: start.y + 200 });
  // The sheet has grown meanwhile, and carried the wheel up by more than half a row.
  const { x: middle, y: firstRow } = await centreOf(interval);
  await finger.tap({ x: middle, y: firstRow + ROW_HEIGHT });
  for (const name of ['周二', '周五']) {
    const isChosen = await button(repeat, name).getAttribute('aria-pressed');
    if (isChosen === 'false') await button(repeat, name).tap();
  }
  await button(repeat, '确定').tap();
  await button(sheet, '结束重复').tap();
  const end = page.getByRole('dialog', { name: '结束重复' });
  await button(end, '下个月').tap();
  await day(end, inNextMonth(20)).tap();
  await button(end, '确定').tap();
  await expect(button(sheet, '结束重复')).toContainText(`${month.replace('-', '.')}.20`);
  await button(sheet, '确定').tap();
  await page.getByTestId('create-task-send').tap();
  await page.getByRole('tab', { name: '周期任务' }).tap();
  await expect(card(page, '浇花')).toContainText('每2周:');
  await expect(card(page, '浇花')).toContainText(`-${month.replace('-', '.')}.20`);

  // What changes while the first sync runs waits for the next one, which the next start brings.
  await page.reload();
  await expect.poll(tasksOnServer).toBeGreaterThan(2);
  const other = await (await browser.newContext()).newPage();
  await enterApp(other);
  passed += PAUSE;
  await signInByEmail(other, server, ADDRESS);
  await openInbox(other);
  await expect(card(other, '看窗帘布料')).toContainText(due);
  const tag = card(other, '看窗帘布料').getByText('新家');
  const { x, y } = await centreOf(tag);
  await (await Finger.on(other)).swipe({ x, y }, { x: x - 120, y });
  await button(other, '标签').tap();
  await expect(button(other, '新家')).toHaveAttribute('aria-pressed', 'true');
  await button(other, '无标签').tap();
  await expect(tag).toBeHidden();
  await other.getByRole('tab', { name: '周期任务' }).tap();
  await expect(card(other, '浇花')).toContainText('每2周:');
});
