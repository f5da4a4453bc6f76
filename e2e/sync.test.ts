// What one device does reaches the others, also when a browser dies in the middle of it.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { KillableChromium } from '../bench/tools/KillableChromium.ts';
import { startSession } from '../server/accounts/startSession.ts';
import { MEMBER_STATUS } from '../server/lists/SharedLists.ts';
import { newRecord } from '../server/storage/newRecord.ts';
import { Task } from '../src/core/schema/Task.ts';
import { enterApp } from './enterApp.ts';
import type { RunningServer } from './startServer.ts';
import { expect } from './test.ts';
import { testOnPage } from './testOnPage.ts';

const test = testOnPage('sync');

const titles = (page: Page) => page.evaluate(() => window.sync.titles());

/** The device gets this account in place of a new one. */
async function signInAs(page: Page, account: string, { backend }: RunningServer): Promise<void> {
  const data = startSession(backend, account, Date.now());
  await page.route('**/registerVisitor', (route) => route.fulfill({ json: { statusCode: '10000', data } }));
}

test('a task reaches the other device of its account, and those who share its list', async ({
  browser,
  server,
}) => {
  const { accounts, lists } = server.backend;
  const [owner, guest] = [accounts.create(), accounts.create()];
  const list = lists.create(owner, '旅行');
  lists.setStatus(list, guest, MEMBER_STATUS.JOINED);
  const openDevice = async (account: string) => {
    const page = await browser.newPage();
    await signInAs(page, account, server);
    await enterApp(page, server.url);
    return page;
  };
  const [phone, tablet, other] = await Promise.all([owner, owner, guest].map(openDevice));

  await phone!.evaluate((id) => window.sync.addTask('订机票', id), list);
  await phone!.evaluate(() => window.sync.run());
  for (const page of [tablet!, other!]) {
    // oxlint-disable-next-line no-await-in-loop
    await page.evaluate(() => window.sync.run());
    // oxlint-disable-next-line no-await-in-loop
    expect(await titles(page)).toEqual(['订机票']);
  }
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
