// The road of a new task: written down, put in its place, ticked off, and the same on the other device.
import type { Page } from '@playwright/test';
import { TaskStatus } from '../src/core/schema/Task.ts';
import { enterApp, openInbox, signInByEmail } from './tools/enterApp.ts';
import { expect, test } from './test.ts';

const ADDRESS = 'road@example.com';
/** Milliseconds until an address may get its next code. */
const PAUSE = 60_000;

let passed = 0;

test.use({ serverOptions: { clock: () => Date.now() + passed } });

const section = (page: Page, title: string) =>
  page.getByRole('button', { name: new RegExp(`^${title}\\s*1$`) });
const mark = (page: Page, state: string) => page.getByRole('button', { name: `买牛奶${state}`, exact: true });

test('a task goes from the quick sheet through the list to the other device and back', async ({
  page,
  browser,
  server,
}) => {
  test.slow();
  const { accounts, records } = server.backend;
  const statusOnServer = () => {
    const account = accounts.find({ kind: 'email', value: ADDRESS })!;
    return records.list(account, 'TaskV1')[0]?.status;
  };
  await enterApp(page);
  await signInByEmail(page, server, ADDRESS);
  await openInbox(page);

  await page.getByTestId('create-task-fab').tap();
  await expect(page.getByTestId('create-task-input')).toBeFocused();
  await page.keyboard.type(' 买牛奶 ');
  await page.keyboard.press('Enter');
  await page.evaluate(() => history.back());
  await expect(section(page, '无日期')).toBeVisible();
  await mark(page, '未完成').tap();
  await section(page, '已完成').tap();
  await expect(mark(page, '已完成')).toBeVisible();
  await page.reload();
  await section(page, '已完成').tap();
  await mark(page, '已完成').tap();
  await expect(section(page, '无日期')).toBeVisible();
  // What changes while the first sync runs waits for the next one, which the next start brings.
  await page.reload();
  await expect.poll(statusOnServer).toBe(TaskStatus.Normal);

  const other = await (await browser.newContext()).newPage();
  await enterApp(other);
  passed += PAUSE;
  await signInByEmail(other, server, ADDRESS);
  await openInbox(other);
  await mark(other, '未完成').tap();
  await expect(section(other, '已完成')).toBeVisible();
  await other.reload();
  await expect.poll(statusOnServer).toBe(TaskStatus.Finished);
  await page.reload();
  await expect(section(page, '已完成')).toBeVisible();
});
