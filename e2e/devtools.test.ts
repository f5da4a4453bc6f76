// The developers' pages, from the hidden way in.
import { globSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Page } from '@playwright/test';
import { expect } from './test.ts';
import { TAP_CODE } from './tools/buildPage.ts';
import { enterApp } from './tools/enterApp.ts';
import { startServer } from './tools/startServer.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

/**
 * The whole name has to match, so '退出' finds only the answer in the sign-out question and not the
 * button '退出登录', and '登录' does not also find '顺延登录'.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const section = (page: Page, name: string) => page.getByRole('region', { name });

/**
 * Goes the way a person would: the about page, the zones in the order of TAP_CODE, then the TEST
 * button that they uncover. The page must have been through enterApp, since window.app is used at
 * once.
 */
async function openTools(page: Page): Promise<void> {
  await page.evaluate(() => window.app.openPage('AboutUs'));
  for (const zone of TAP_CODE) await page.locator(`[data-zone=${zone}]`).tap();
  await button(page, 'TEST').tap();
  await expect(page.getByRole('heading', { name: '测试工具' })).toBeVisible();
}

test('a developer walks in, changes accounts, looks at another user and signs out', async ({
  page,
  server,
}) => {
  const { accounts, viewCodes } = server.backend;
  const seen = accounts.create();
  accounts.bind(seen, { kind: 'phone', value: '13800025001' }, { name: '小满' });
  // A locator is looked up anew at each use, so this one reads the account shown at that moment,
  // also after the tools were closed and opened again.
  const status = page.getByRole('definition').first();

  await enterApp(page);
  await openTools(page);
  const filter = page.getByRole('textbox', { name: /^搜索/ });
  await filter.fill('登录');
  await expect(page.getByRole('region')).toHaveCount(1);
  await expect(section(page, '登录')).toContainText('1 项');
  await page.getByRole('textbox', { name: /^测试账号/ }).fill('Test001');
  await button(page, '登录').tap();
  await expect(page.getByText('登录成功!')).toBeVisible();

  await button(page, 'TEST').tap();
  await expect(status).toContainText('Test001');
  await button(page, '顺延登录').tap();
  // The tools close after the change of account. Waiting for that keeps the next tap on TEST from
  // landing while the old page still stands.
  await expect(status).toBeHidden();
  await button(page, 'TEST').tap();
  await expect(status).toContainText('Test002');

  // The code comes straight from the backend, issued for the account made above, so no second
  // device has to produce it.
  await page.getByRole('textbox', { name: '粘贴口令' }).fill(viewCodes.issue(seen, Date.now()));
  await button(page, '以该用户查看').last().tap();
  await expect(page.getByText('正在以 小满 身份查看')).toBeVisible();
  // The mark on the TEST button stands for looking at somebody else. It has to be gone again after
  // the sign-out at the end.
  await expect(button(page, 'TEST').locator('[data-alert=true]')).toBeVisible();

  await button(page, 'TEST').tap();
  await expect(status).toContainText('小满');
  await filter.fill('退出');
  await button(page, '退出登录').tap();
  await button(page, '退出').tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect(button(page, 'TEST').locator('[data-alert=true]')).toBeHidden();
});

test('a developer fills the database, with pictures that the server draws', async ({ page, request }) => {
  await enterApp(page);
  await openTools(page);
  await page.getByRole('textbox', { name: /^搜索/ }).fill('造数据');
  await button(page, '生成测试日记').tap();
  await expect(page.getByText('已生成 19 篇测试日记')).toBeVisible();
  await button(page, '商店截图数据').tap();
  await expect(page.getByText('已写入商店截图数据')).toBeVisible();
  await button(page, '前一天').tap();
  await button(page, '在这一天创建 1000 条任务').tap();
  await button(page, '创建').tap();
  // Only the end of the message is fixed by the pattern, so whatever stands before it may vary.
  await expect(page.getByText(/创建 1000 条任务$/).last()).toBeVisible();

  const picture = await request.get('/storage/kestova/sample/diary880.png');
  expect(picture.headers()['content-type']).toMatch(/^image/);
  // Only known sample names are drawn: another name under the same path gets a 404 and no picture.
  expect((await request.get('/storage/kestova/sample/other')).status()).toBe(404);
});

test('a reset of the database brings all of it back, one of the account exactly one new visitor', async ({
  page,
  context,
}) => {
  // Counting begins before enterApp, so the registration of the first visitor is included in the
  // final number.
  let registrations = 0;
  page.on('request', (request) => {
    if (request.url().includes('registerVisitor')) registrations += 1;
  });
  const status = page.getByRole('definition').first();
  // Each reset asks first: one tap on its name, one on the answer in the question.
  const reset = async (name: string, answer: string) => {
    await button(page, name).tap();
    await button(page, answer).tap();
  };
  await enterApp(page);
  const id = await page.evaluate(() => window.app.addTask('买牛奶', null));
  const statusOf = () => page.evaluate((taskId) => window.app.statusOf(taskId), id);
  await openTools(page);
  const visitor = await status.innerText();
  await page.getByRole('textbox', { name: /^搜索/ }).fill('危险');
  // Without a network the deletion has to fail and leave the task where it was. The status is
  // therefore read once, with no polling that could hide a gap.
  await context.setOffline(true);
  await reset('删除本地 Realm', '删除');
  await expect(page.getByText('删除失败，请查看日志')).toBeVisible();
  expect(await statusOf()).toBe(1);
  await context.setOffline(false);
  await reset('删除本地 Realm', '删除');
  await expect(page.getByText('已删除本地 Realm').last()).toBeVisible();
  // Here the task may be away for a moment, until the emptied database has been filled again, so
  // the status is polled.
  await expect.poll(statusOf).toBe(1);

  await button(page, 'TEST').tap();
  await page.getByRole('textbox', { name: /^搜索/ }).fill('危险');
  await reset('重置本地账号', '重置');
  await expect(page.getByText('已重置本地账号')).toBeVisible();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  // The new visitor does not own the old task, so its id leads to nothing.
  await expect.poll(statusOf).toBeUndefined();
  await button(page, 'TEST').tap();
  await expect(status).not.toHaveText(visitor);
  // One registration belongs to enterApp and one to the reset of the account. A third would mean
  // that deleting the database had also cost the visitor their account.
  expect(registrations).toBe(2);
});

test('the pending notifications show with their tasks', async ({ page, context, server }) => {
  await context.grantPermissions(['notifications'], { origin: server.url });
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('NotificationsPage'));
  await expect(page.getByText('没有通知')).toBeVisible();
  // The reminder lies ten minutes ahead of the task: 12:00 with data 10 gives the 11:50 expected
  // below.
  await page.evaluate(() =>
    window.app.addTask('买牛奶', '2099-03-07 12:00', { reminderConfig: { type: 1, data: 10 } }),
  );
  // The list is read again at each tap on refresh, so tap and check are repeated together. The
  // short timeout ends a vain wait after a second and lets the next tap come.
  await expect(async () => {
    await button(page, '刷新').tap();
    await expect(page.getByRole('listitem')).toContainText('2099-03-07 11:50', { timeout: 1000 });
  }).toPass();
  await expect(page.getByRole('listitem')).toContainText('任务: 买牛奶');
  await expect(page.getByRole('listitem')).toContainText('时间: 2099-03-07');
});

test('uploads at once end alike whatever the server does, and the app syncs after a stop and a reset', async ({
  page,
  context,
}) => {
  await enterApp(page);
  await page.evaluate(() => window.app.openPage('SyncTestPage'));
  const id = await page.evaluate(() => window.app.addTask('买牛奶', null));
  const result = (name: string) => page.getByRole('article').filter({ hasText: name });
  const uploads = result('并发上传测试');

  await context.setOffline(true);
  await button(page, '并发上传').tap();
  await expect(uploads.filter({ hasText: 'ERROR' })).toHaveCount(3);
  await context.setOffline(false);

  // Holds every upload request in the air until answer is called, so that the stop and the reset
  // happen while uploads are under way.
  const { promise: answered, resolve: answer } = Promise.withResolvers<void>();
  await page.route('**/sync/upload/**', (route) => answered.then(() => route.continue()));
  await button(page, '开始监控').tap();
  await button(page, '并发上传').tap();
  // The app's own upload may have joined them.
  await expect(page.getByText(/^上传: 进行中 \(队列: [23]\)$/)).toBeVisible();
  await button(page, '强制停止').tap();
  await expect(result('强制停止测试')).toContainText('同步被强制停止');
  await button(page, '重置管理器').tap();
  // The held requests go on only now, after the reset, so their late answers meet a manager that
  // has already started afresh. The full sync must succeed all the same.
  answer();
  await button(page, '完整同步').tap();
  await expect(result('完整同步测试')).toContainText('同步完成');
  expect(await page.evaluate((taskId) => window.app.read(taskId)!.syncInfo, id)).toMatchObject({ status: 1 });
});

const read = (file: string) => readFileSync(join('dist', file), 'utf8');

test('a build without a tap code has no way in', async ({ page }) => {
  const server = await startServer();
  await enterApp(page, server.url);
  await page.getByRole('tab', { name: '我的' }).tap();
  await button(page, '关于我们').tap();
  for (const zone of TAP_CODE) await page.locator(`[data-zone=${zone}]`).tap();
  // The answer to this tap shows that the page still reacts after the taps on the zones. Only then
  // does a missing TEST button prove anything.
  await button(page, '检查更新').tap();
  await expect(page.getByText('已是最新版本')).toBeVisible();
  await expect(button(page, 'TEST')).toBeHidden();
  await server.stop();
});

test('no start needs the developers’ pages, and no device keeps them for offline use', () => {
  // The list of files kept for offline use is cut out of the built script, so dist must hold a
  // finished build.
  const kept = new Set(JSON.parse(/appFiles = (.*);/.exec(read('sw-files.js'))![1]!) as string[]);
  const pages = globSync('src/devtools/**/*Page.tsx').map((file) => basename(file, '.tsx'));
  const theirs = pages.map((page) => globSync(`assets/${page}-*.js`, { cwd: 'dist' }));
  // Guards the checks below: with an empty list of pages they would pass without having looked at
  // anything.
  expect(pages).toContain('TestPage');
  // Each page needs exactly one script of its own. Without one, the search among the kept files
  // would find nothing and pass.
  expect(theirs.filter((files) => files.length !== 1)).toEqual([]);
  expect(theirs.flat().filter((file) => kept.has(file))).toEqual([]);

  const scripts = [...kept].filter((file) => /^assets\/.*\.js$/.test(file)).map(read);
  // What the first page loads, and what the kept scripts can't run without.
  const needed = [
    ...read('index.html').matchAll(/(assets\/[^"]+)/g),
    ...scripts.flatMap((script) => [...script.matchAll(/(?:from|import)[`"']\.\/([^`"']+)/g)]),
  ].map(([, file]) => file!.replace(/^(?!assets)/, 'assets/'));
  // More names than scripts shows that the patterns still fit the built code; if they found
  // nothing, the last check would be empty.
  expect(needed.length).toBeGreaterThan(scripts.length);
  expect(needed.filter((file) => !kept.has(file))).toEqual([]);
});
