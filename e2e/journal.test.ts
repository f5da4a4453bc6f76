// The journal of a week: written by finger, found on every device, and never lost.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { Note } from '#core/schema/Note.ts';
import { KillableChromium } from '../bench/tools/KillableChromium.ts';
import { newRecord, newStamps } from '../server/storage/newRecord.ts';
import { enterApp, goBack, openDevice, pageHasGone } from './tools/enterApp.ts';
import { choose, fourColours } from './tools/photos.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, pauseBetweenPresses } from './tools/touch.ts';

const test = testOnPage('sync');

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** Of the week in view. */
const card = (page: Page) => page.locator('[aria-label="周记"]:not([inert] *)');
const thoughts = (page: Page) => page.getByPlaceholder('开始记录你的一周吧');
const synchronise = (page: Page) => page.evaluate(() => window.sync.run());

/** A text and a picture. */
async function showsBoth(page: Page, text: string): Promise<void> {
  await expect(card(page)).toContainText(text);
  await expect(card(page).locator('img')).toHaveJSProperty('complete', true);
}

async function openJournal(page: Page): Promise<void> {
  await tab(page, '周').tap();
  await card(page).getByRole('button').tap();
  await expect(thoughts(page)).toBeVisible();
}

async function write(page: Page, text: string): Promise<void> {
  await openJournal(page);
  await thoughts(page).fill(text);
  await button(page, '完成').tap();
  await pageHasGone(page);
}

test('text and pictures of a week are the same on both devices, also when one deletes what the other writes', async ({
  browser,
  server,
}) => {
  test.slow();
  const { accounts, records } = server.backend;
  const account = accounts.create();
  const [phone, tablet] = await Promise.all([
    openDevice(browser, server, account),
    openDevice(browser, server, account),
  ]);
  await openJournal(phone);
  await thoughts(phone).fill('周三下雨');
  await choose(phone, button(phone, '添加图片'), await fourColours(600, 800));
  await expect(phone.getByText('封面', { exact: true })).toBeVisible();
  await button(phone, '完成').tap();
  await pageHasGone(phone);
  await showsBoth(phone, '周三下雨');
  await synchronise(phone);
  await synchronise(tablet);
  await tab(tablet, '周').tap();
  await showsBoth(tablet, '周三下雨');

  // A field that has the focus follows the other device, until something is typed.
  await openJournal(tablet);
  await thoughts(tablet).focus();
  await openJournal(phone);
  await thoughts(phone).fill('周三下雨，周四晴');
  await button(phone, '完成').tap();
  await synchronise(phone);
  await synchronise(tablet);
  await expect(thoughts(tablet)).toHaveValue('周三下雨，周四晴');

  await thoughts(tablet).fill('周三下雨，周四晴，周五');
  records.remove('Note', records.list(account, 'Note')[0]!);
  await synchronise(tablet);
  await tablet.keyboard.type('有风');
  await expect(thoughts(tablet)).toHaveValue('周三下雨，周四晴，周五有风');
  await button(tablet, '完成').tap();
  await pageHasGone(tablet);
  await expect(card(tablet)).toContainText('周五有风');

  // Nobody writes any more, though the page is still open: it stays deleted.
  await openJournal(tablet);
  await thoughts(tablet).fill('周末休息');
  await thoughts(tablet).blur();
  await synchronise(tablet);
  records.remove(
    'Note',
    records.list(account, 'Note').find(({ content }) => content === '周末休息')!,
  );
  await synchronise(tablet);
  await expect(thoughts(tablet)).toHaveValue('');
});

test('a text written without a network and a picture of the other device are both there in the end', async ({
  browser,
  server,
}) => {
  test.slow();
  const account = server.backend.accounts.create();
  const [phone, tablet] = await Promise.all([
    openDevice(browser, server, account),
    openDevice(browser, server, account),
  ]);
  await write(phone, '周三下雨');
  await synchronise(phone);
  await synchronise(tablet);

  await phone.context().setOffline(true);
  await write(phone, '周三下雨，在家看书');
  await openJournal(tablet);
  await choose(tablet, button(tablet, '添加图片'), await fourColours(600, 800));
  await expect(tablet.getByText('封面', { exact: true })).toBeVisible();
  await button(tablet, '完成').tap();
  await synchronise(tablet);
  await phone.context().setOffline(false);
  await synchronise(phone);
  await synchronise(tablet);
  await showsBoth(phone, '在家看书');
  await showsBoth(tablet, '在家看书');
});

test('a week that two devices begin without a network has one journal, with the words of both', async ({
  browser,
  server,
}) => {
  test.slow();
  const account = server.backend.accounts.create();
  const devices = await Promise.all([0, 1].map(() => openDevice(browser, server, account)));
  const [phone, tablet] = devices as [Page, Page];
  // The code of the page comes with its first visit.
  for (const device of devices) await device.route('**/v3/**', (route) => route.abort());
  await write(phone, '周三下雨。');
  await write(tablet, '乐乐会骑车了。');
  for (const device of devices) await device.unrouteAll();
  for (const device of [phone, tablet, phone]) await synchronise(device);
  for (const device of devices) {
    await openJournal(device);
    await expect(thoughts(device)).toHaveValue('周三下雨。乐乐会骑车了。');
  }
  expect(server.backend.records.list(account, 'Note')).toHaveLength(1);
});

test('two journals that a week has from an earlier version lead to each other', async ({
  browser,
  server,
}) => {
  const { accounts, records } = server.backend;
  const account = accounts.create();
  const page = await openDevice(browser, server, account);
  await write(page, '周三下雨');
  await synchronise(page);
  const [first] = records.list(account, 'Note');
  const stamps = newStamps(Date.now());
  records.put('Note', { ...first, _id: server.backend.newId(), content: '乐乐会骑车了', ...stamps });
  await synchronise(page);
  await expect(card(page)).toContainText('2篇');
  await openJournal(page);
  await expect(thoughts(page)).toHaveValue('周三下雨');
  await button(page, '另一篇周记 乐乐会骑车了').tap();
  await expect(thoughts(page)).toHaveValue('乐乐会骑车了');
  await thoughts(page).fill('乐乐会骑车了，还会游泳');
  await pauseBetweenPresses(page);
  await button(page, '另一篇周记 周三下雨').tap();
  await expect(thoughts(page)).toHaveValue('周三下雨');
  await expect(button(page, '另一篇周记 乐乐会骑车了，还会游泳')).toBeVisible();
});

test('what was typed two seconds before the browser died is there afterwards', async ({ server }) => {
  const profile = mkdtempSync(join(tmpdir(), 'kestova-journal-'));
  const first = await KillableChromium.start(profile);
  await first.page.goto(server.url);
  await button(first.page, '同意并继续').click();
  await tab(first.page, '周').click();
  await card(first.page).getByRole('button').click();
  await thoughts(first.page).click();
  await first.page.keyboard.type('一个字也不能丢');
  await first.page.waitForTimeout(2000);
  await first.kill();

  const second = await KillableChromium.start(profile);
  await second.page.goto(server.url);
  await tab(second.page, '周').click();
  await expect(card(second.page)).toContainText('一个字也不能丢');
  await second.kill();
  rmSync(profile, { recursive: true, force: true });
});

test('a link without a date opens no journal, and says so', async ({ page }) => {
  await enterApp(page);
  await page.goto('/NoteCreatePage/12345678901234567890');
  await expect(page.getByText('没有这一周的周记')).toBeVisible();
  await expect(tab(page, '首页')).toBeVisible();
});

test('the history lists a journal, opens it and lets go of it', async ({ page, finger }) => {
  await enterApp(page);
  await openJournal(page);
  await thoughts(page).fill('搬家的第一周');
  await button(page, '完成').tap();
  await pageHasGone(page);
  await button(page, '我的周记').tap();
  const row = page.getByRole('article').filter({ hasText: '搬家的第一周' });
  await row.getByRole('button').tap();
  await expect(thoughts(page)).toHaveValue('搬家的第一周');
  await goBack(page);
  const { x, y } = await centreOf(row);
  await finger.swipe({ x: x + 100, y }, { x: x - 100, y });
  await button(page, '删除').tap();
  await button(page, '还没有周记哦，写下第一篇吧!').tap();
  await expect(thoughts(page)).toHaveValue('');
});

test('of five years of journals the history builds those in sight', async ({ browser, server }) => {
  const { backend } = server;
  const createdBy = backend.accounts.create();
  for (let weeksAgo = 0; weeksAgo < 260; weeksAgo++) {
    const day = moveDays(new Date(), -7 * weeksAgo);
    const week = { startDate: day.toISOString(), startDateString: formatDateToYMD(day) };
    const journal = { _id: backend.newId(), title: '', content: `${weeksAgo}周前`, rating: 0, ...week };
    backend.records.put('Note', newRecord(Note, { ...journal, createdBy, ...newStamps(Date.now()) }));
  }
  const page = await openDevice(browser, server, createdBy);
  await synchronise(page);
  await tab(page, '周').tap();
  await button(page, '我的周记').tap();
  const rows = page.getByRole('article');
  await expect(rows.first()).toContainText('0周前');
  expect(await rows.count()).toBeLessThan(30);
  await page.locator('.scroller', { has: rows }).evaluate((list) => list.scrollTo(0, list.scrollHeight));
  await expect(rows.last()).toContainText('259周前');
  expect(await rows.count()).toBeLessThan(30);
});
