// What users change about their account: who they are to others, and what they sign in with.
import type { Page } from '@playwright/test';
import { MEMBER_STATUS } from '../server/lists/SharedLists.ts';
import { task } from '../server/testing/SyncClient.ts';
import type { RunningServer } from './tools/startServer.ts';
import { enterApp, openDevice, pageHasGone, pullDrawer, signInAs } from './tools/enterApp.ts';
import { difference, fourColours } from './tools/photos.ts';
import { expect, test } from './test.ts';
import { centreOf, Finger } from './tools/touch.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const row = (page: Page, title: string) => page.getByRole('button', { name: new RegExp(`^${title}`) });

/** An account that its user can sign in to with this address. */
function addUser({ backend }: RunningServer, address: string): string {
  const account = backend.accounts.create();
  backend.accounts.bind(account, { kind: 'email', value: address }, { email: address });
  return account;
}

async function openAccountPage(page: Page, server: RunningServer, account: string): Promise<void> {
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  await pullDrawer(await Finger.on(page));
  await button(page, String(server.backend.accounts.user(account)!.name)).tap();
  await expect(button(page, '头像')).toBeVisible();
}

/** Leaves the photo under the crop frame. */
async function choosePhoto(page: Page): Promise<void> {
  await button(page, '头像').tap();
  const chooser = page.waitForEvent('filechooser');
  await button(page, '相册').tap();
  await (await chooser).setFiles(await fourColours());
  await expect(button(page, '完成裁剪')).toBeEnabled();
}

test('a new name and avatar reach the other device of their user', async ({
  page,
  browser,
  server,
  finger,
}) => {
  test.slow();
  const account = addUser(server, 'one@example.com');
  await openAccountPage(page, server, account);
  const avatar = button(page, '头像').locator('img');
  const builtIn = await avatar.getAttribute('src');
  await button(page, '头像').tap();
  await button(page, '头像 2').tap();
  await expect(avatar).not.toHaveAttribute('src', builtIn!);
  await row(page, '昵称').tap();
  await field(page, '取个名字吧~').fill('林知夏');
  await button(page, '发送').tap();
  await expect(page.getByText('修改成功')).toBeVisible();

  await page.route('**/getStsToken', (route) => route.abort());
  await choosePhoto(page);
  await button(page, '完成裁剪').tap();
  await expect(page.getByText('头像上传失败，请稍后重试')).toBeVisible();
  await page.unroute('**/getStsToken');
  await choosePhoto(page);
  const frame = page.getByTestId('crop-frame');
  const { x, y } = await centreOf(frame);
  await finger.swipe({ x, y }, { x, y: y - 60 });
  // Long enough for what springs back.
  await page.waitForTimeout(1000);
  const seen = await frame.screenshot({ style: '[data-testid="crop-frame"]::after { display: none }' });
  await button(page, '完成裁剪').tap();
  await expect(avatar).toHaveAttribute('src', /resize/);
  await expect
    .poll(() => server.backend.accounts.user(account))
    .toMatchObject({
      name: '林知夏',
      profilePicUrl: expect.stringMatching(new RegExp(`^https://.*/avatar/${account}_\\d+\\.jpg$`)),
    });

  const tablet = await browser.newPage();
  await openAccountPage(tablet, server, account);
  await expect(row(tablet, '昵称')).toContainText('林知夏');
  const address = await button(tablet, '头像').locator('img').getAttribute('src');
  const picture = await (await tablet.request.get(new URL(address!, server.url).href)).body();
  expect(await difference(seen, picture)).toBeLessThan(0.01);
});

test('a phone number and an e-mail address are bound by code; nothing typed is lost without a network', async ({
  page,
  context,
  server,
}) => {
  test.slow();
  addUser(server, 'taken@example.com');
  const other = server.backend.accounts.create();
  server.backend.accounts.bind(other, { kind: 'phone', value: '13900139000' }, { phone: '13900139000' });
  await openAccountPage(page, server, addUser(server, 'two@example.com'));

  /** Without a network, and then with one. */
  const pressTwice = async (name: string, failure: string) => {
    await context.setOffline(true);
    await button(page, name).tap();
    await expect(page.getByText(failure).last()).toBeVisible();
    await context.setOffline(false);
    await button(page, name).tap();
  };
  const sentTo = async (contact: string) => {
    await expect.poll(() => server.sentCodes.get(contact)).toBeDefined();
    return server.sentCodes.get(contact)!;
  };

  await row(page, '手机号').tap();
  await field(page, '请输入手机号').fill('13900139000');
  await button(page, '获取验证码').tap();
  await field(page, '请输入验证码').fill(await sentTo('13900139000'));
  await button(page, '完成绑定').tap();
  await expect(page.getByText('手机号已被绑定!')).toBeVisible();
  await button(page, '返回').last().tap();
  await pageHasGone(page);

  await row(page, '手机号').tap();
  await field(page, '请输入手机号').fill('13800138000');
  await pressTwice('获取验证码', '验证码发送失败');
  await field(page, '请输入验证码').fill(await sentTo('13800138000'));
  await pressTwice('完成绑定', '网络错误，请稍后重试');
  await expect(row(page, '手机号')).toContainText('138****8000');

  await row(page, '邮箱').tap();
  await button(page, '确定').tap();
  await field(page, '请输入邮箱地址').fill('taken@example.com');
  await pressTwice('发送验证码', '网络错误，请稍后重试');
  await expect(page.getByText('该邮箱已被绑定!').last()).toBeVisible();
  await field(page, '请输入邮箱地址').fill('new@example.com');
  await button(page, '发送验证码').tap();
  await field(page, '输入验证码').fill(await sentTo('new@example.com'));
  await pressTwice('完成绑定', '网络错误，请稍后重试');
  await expect(row(page, '邮箱')).toContainText('new@example.com');
});

test('signing out waits for what is still to be sent, and says so; without a network no account is deleted', async ({
  page,
  context,
  server,
}) => {
  const account = addUser(server, 'three@example.com');
  await openAccountPage(page, server, account);
  await context.setOffline(true);
  await button(page, '注销账号').tap();
  await button(page, '确定').tap();
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible();
  await context.setOffline(false);

  const isUploading = Promise.withResolvers<void>();
  const goOn = Promise.withResolvers<void>();
  await page.route('**/sync/upload/**', async (route) => {
    isUploading.resolve();
    await goOn.promise;
    await route.continue();
  });
  await button(page, '头像').tap();
  await button(page, '头像 3').tap();
  await button(page, '退出登录').tap();
  await button(page, '确定').tap();
  await isUploading.promise;
  await expect(page.getByRole('progressbar', { name: '加载中' })).toBeVisible();
  goOn.resolve();
  await expect(button(page, '退出登录')).toBeHidden();
  expect(server.backend.accounts.user(account)).toMatchObject({ profilePicUrl: 'avatar_3' });
});

test('whoever deletes their account leaves a shared list to its members; their other device says what happened', async ({
  page,
  browser,
  server,
}) => {
  test.slow();
  const { accounts, lists, records } = server.backend;
  const [owner, friend] = [addUser(server, 'four@example.com'), addUser(server, 'five@example.com')];
  const list = lists.create(owner, '旅行');
  lists.setStatus(list, friend, MEMBER_STATUS.JOINED);
  records.put('TaskV1', task('a'.repeat(24), 1, { title: '订酒店', categoryId: list, createdBy: owner }));

  const tablet = await openDevice(browser, server, owner);
  const other = await openDevice(browser, server, friend);
  await openAccountPage(page, server, owner);
  await button(page, '注销账号').tap();
  await button(page, '确定').tap();
  await expect.poll(() => accounts.user(owner)).toBeNull();

  // From here on it gets a visitor of its own, as every new device.
  await tablet.unroute('**/registerVisitor');
  await tablet.reload();
  await expect(tablet.getByRole('alert')).toHaveText(['该账号已注销']);
  await expect(tablet.getByRole('tab', { name: '首页' })).toBeVisible();

  await other.reload();
  await expect(other.getByRole('tab', { name: '首页' })).toBeVisible();
  await pullDrawer(await Finger.on(other));
  await button(other, '旅行').tap();
  await expect(button(other, '订酒店')).toBeVisible();
  await button(other, '更多').tap();
  await button(other, '管理清单').tap();
  await button(other, '删除清单').tap();
  await expect(other.getByText('其中的1个任务会一起删除。')).toBeVisible();
});
