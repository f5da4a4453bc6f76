// What one device does reaches the others, also when a browser dies in the middle of it.
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import { KillableChromium } from '../bench/tools/KillableChromium.ts';
import { MEMBER_STATUS } from '../server/lists/SharedLists.ts';
import { newRecord } from '../server/storage/newRecord.ts';
import { Task } from '../src/core/schema/Task.ts';
import { turnLockOn } from './tools/diaryPassword.ts';
import { enterApp, goBack, openDevice, openInbox, signInAs } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('sync');

const titles = (page: Page) => page.evaluate(() => window.sync.titles());

test('a task reaches the other device of its account, and those who share its list', async ({
  browser,
  server,
}) => {
  const { accounts, lists } = server.backend;
  const [owner, guest] = [accounts.create(), accounts.create()];
  const list = lists.create(owner, '旅行');
  lists.setStatus(list, guest, MEMBER_STATUS.JOINED);
  const [phone, tablet, other] = await Promise.all(
    [owner, owner, guest].map((account) => openDevice(browser, server, account)),
  );

  await phone!.evaluate((id) => window.sync.addTask('订机票', id), list);
  await phone!.evaluate(() => window.sync.run());
  for (const page of [tablet!, other!]) {
    await page.evaluate(() => window.sync.run());
    expect(await titles(page)).toEqual(['订机票']);
  }
});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const synchronise = (page: Page) => page.evaluate(() => window.sync.run());
const detail = (page: Page) => page.getByPlaceholder('这里输入描述...');

async function openSettings(page: Page, name: string): Promise<void> {
  await page.getByRole('tab', { name: '我的' }).tap();
  await button(page, name).tap();
}

/** The only one. */
async function openTask(page: Page, { isFinished = false } = {}): Promise<void> {
  await page.getByRole('tab', { name: '首页' }).tap();
  await openInbox(page);
  if (isFinished) await button(page, '已完成 1').tap();
  await page.getByTestId('task-row').tap();
}

test('two devices that lie open undo nothing of each other', async ({ browser, server }) => {
  const { accounts } = server.backend;
  const account = accounts.create();
  accounts.bind(account, { kind: 'email', value: 'two@example.com' }, { email: 'two@example.com' });
  const [phone, tablet] = await Promise.all([
    openDevice(browser, server, account),
    openDevice(browser, server, account),
  ]);
  await phone.evaluate(() => window.sync.addTask('买牛奶'));
  await synchronise(phone);
  await synchronise(tablet);

  // It hears nothing of what the phone does.
  await tablet.route('**/sync/**', (route) => route.abort());
  await turnLockOn(phone);
  await goBack(phone);
  await openTask(phone);
  await detail(phone).fill('要两盒');
  await detail(phone).blur();
  await synchronise(phone);

  await openSettings(tablet, '声音与震动');
  await tablet.getByRole('switch', { name: '任务完成声音反馈' }).tap();
  await goBack(tablet);
  await openTask(tablet);
  await button(tablet, /^优先级/).tap();
  await button(tablet, '高优先级').tap();
  await button(tablet, '买牛奶未完成').tap();
  await tablet.unroute('**/sync/**');
  await synchronise(tablet);
  await synchronise(phone);

  const expectAll = async (page: Page) => {
    await expect(detail(page)).toHaveValue('要两盒');
    await expect(button(page, '优先级 高优先级')).toBeVisible();
    await expect(button(page, '买牛奶已完成').last()).toBeVisible();
    await goBack(page);
    await openSettings(page, '隐私与安全');
    await expect(page.getByRole('switch')).toBeChecked();
    await goBack(page);
    await openSettings(page, '声音与震动');
    await expect(page.getByRole('switch', { name: '任务完成声音反馈' })).not.toBeChecked();
  };
  const expectAllTwice = async (page: Page) => {
    await expectAll(page);
    await page.reload();
    await openTask(page, { isFinished: true });
    await expectAll(page);
  };
  await Promise.all([phone, tablet].map(expectAllTwice));
});

test('a first sync that was killed goes on where it was', async ({ server }) => {
  test.setTimeout(120_000);
  const { backend } = server;
  const account = backend.accounts.create();
  const stamp = new Date().toISOString();
  const fields = {
    status: 1,
    level: 0,
    repeat: 0,
    docStatus: 0,
    timezone: 'Asia/Shanghai',
    createdBy: account,
  };
  const expected = Array.from({ length: 10_000 }, (_, place) => `任务 ${place}`);
  backend.transaction(() => {
    for (const title of expected) {
      const task = { _id: backend.newId(), title, ...fields, createdAt: stamp, updatedAt: stamp };
      backend.records.put('TaskV1', newRecord(Task, task));
    }
  });

  const profile = mkdtempSync(join(tmpdir(), 'kestova-killed-'));
  const first = await KillableChromium.start(profile);
  await signInAs(first.page, account, server);
  await first.page.goto(server.url);
  await first.page.getByRole('button', { name: '同意并继续' }).click();
  await first.page.waitForFunction(() => window.sync.titles().length >= 3000);
  await first.kill();

  const second = await KillableChromium.start(profile);
  const positions: unknown[] = [];
  second.page.on('request', (request) => {
    if (!request.url().endsWith('download/integrated')) return;
    const { single } = request.postDataJSON() as { single: Record<string, { lastSyncTime: unknown }> };
    positions.push(single.TaskV1!.lastSyncTime);
  });
  await second.page.goto(server.url);
  await expect.poll(() => titles(second.page), { timeout: 60_000 }).toHaveLength(10_000);
  expect(new Set(await titles(second.page))).toEqual(new Set(expected));
  expect(positions[0]).not.toBeNull();
  await second.kill();
  rmSync(profile, { recursive: true, force: true });
});

test('three tasks written offline reach another device soon after the network is back, the phone in a pocket', async ({
  browser,
  server,
}) => {
  const account = server.backend.accounts.create();
  const phone = await browser.newContext();
  const page = await phone.newPage();
  await page.clock.install();
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  await page.evaluate(() => window.sync.run());

  // In the first moments the app leaves everything to the first sync.
  await page.clock.runFor(2000);

  await phone.setOffline(true);
  for (const title of ['买票', '订酒店', '打包'])
    await page.evaluate((text) => window.sync.addTask(text), title);
  // The upload that follows the last change is in vain.
  await Promise.all([page.waitForEvent('requestfailed'), page.clock.runFor(10_000)]);
  await phone.setOffline(false);
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
  });

  const tablet = await openDevice(browser, server, account);
  const synchronised = async () => {
    await tablet.evaluate(() => window.sync.run());
    return (await titles(tablet)).length;
  };
  await expect.poll(synchronised, { timeout: 30_000 }).toBe(3);
});

const MEGABYTE = 2 ** 20;

/** Serves the app as it is, and takes and gives everything else a little at a time. */
async function answerSlowly(request: IncomingMessage, response: ServerResponse, app: string): Promise<void> {
  if (request.method === 'GET') {
    const file = await fetch(app + request.url!);
    response.setHeader('Content-Type', file.headers.get('Content-Type')!);
    response.end(await file.bytes());
    return;
  }
  let room = MEGABYTE;
  for await (const part of request as AsyncIterable<Buffer>) {
    room -= part.length;
    if (room > 0) continue;
    await wait(200);
    room = MEGABYTE;
  }
  response.setHeader('Content-Type', 'application/json');
  for (const part of ['a', 'b', 'c', 'd']) {
    response.write(part);
    await wait(1000);
  }
  response.end();
}

test('a call ends when nothing moves, not while a slow line carries it', async ({ page, server }) => {
  const slowServer = createServer((request, response) => {
    if (request.url !== '/silent') void answerSlowly(request, response, server.url);
  }).listen(0);
  await page.goto(`http://localhost:${(slowServer.address() as AddressInfo).port}`);
  const send = (path: string, size: number) =>
    page.evaluate(([to, length]) => window.sync.send(to, 'x'.repeat(length), 3000), [path, size] as const);
  expect(await send('/slow', 24 * MEGABYTE)).toBe('abcd');
  expect(await send('/silent', 1)).toContain('silent for too long');
  slowServer.closeAllConnections();
  slowServer.close();
});
