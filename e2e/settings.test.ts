// The profile tab and the settings behind it.
import type { Page } from '@playwright/test';
import { enterApp, goBack, signInAs } from './tools/enterApp.ts';
import { fourColours } from './tools/photos.ts';
import type { RunningServer } from './tools/startServer.ts';
import { expect, test } from './test.ts';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const toggle = (page: Page, name: string) => page.getByRole('switch', { name });

/** A member with the profile tab in front. */
async function openProfile(page: Page, server: RunningServer, account: string): Promise<void> {
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  await tab(page, '我的').tap();
  await expect(button(page, '偏好设置')).toBeVisible();
}

function addMember({ backend }: RunningServer): string {
  const account = backend.accounts.create();
  backend.accounts.bind(account, { kind: 'test', value: account }, {});
  return account;
}

test('every row leads to its page and back; a setting holds after a restart and reaches the other device', async ({
  page,
  browser,
  server,
}) => {
  test.slow();
  const account = addMember(server);
  await openProfile(page, server, account);
  const rows = {
    声音与震动: '声音与震动',
    隐私与安全: '隐私与安全',
    通知设置: '通知',
    同步管理: '同步管理',
    反馈建议: '反馈&建议',
    关于我们: '关于我们',
    偏好设置: '偏好设置',
  };
  const openRow = async (row: string, title: string) => {
    await button(page, row).tap();
    await expect(heading(page, title)).toBeVisible();
  };
  for (const [row, title] of Object.entries(rows).slice(0, -1)) {
    await openRow(row, title);
    await goBack(page);
  }
  await openRow('偏好设置', '偏好设置');

  const tablet = await (await browser.newContext()).newPage();
  await openProfile(tablet, server, account);
  await button(tablet, '偏好设置').tap();
  await expect(toggle(tablet, '四象限')).toBeChecked();

  await toggle(page, '四象限').tap();
  await button(page, /一周第一天/).tap();
  await button(page, '周日').tap();
  await button(page, /启动显示页面/).tap();
  await button(page, '周视图').tap();
  await expect(page.getByText('设置成功,下次启动生效')).toBeVisible();
  await button(page, '关闭').tap();
  await goBack(page);
  await expect(page.getByText(/上次同步: /)).toBeVisible();
  const isStored = () => server.backend.records.list(account, 'Preference')[0]!.firstPage === 'Week';
  await expect.poll(isStored).toBe(true);

  await tablet.reload();
  await tab(tablet, '我的').tap();
  await button(tablet, '偏好设置').tap();
  await expect(toggle(tablet, '四象限')).not.toBeChecked();
  await expect(button(tablet, /一周第一天/)).toContainText('周日');

  await page.reload();
  await expect(tab(page, '周')).toHaveAttribute('aria-selected', 'true');
  await tablet.context().close();
});

test('in a wide window pages open beside the list; a narrower one keeps the page and every word', async ({
  page,
  server,
}) => {
  await openProfile(page, server, addMember(server));
  await page.setViewportSize({ width: 1280, height: 800 });
  const row = button(page, '反馈建议');
  await row.tap();
  await expect(heading(page, '反馈&建议')).toBeVisible();
  await expect(row).toHaveAttribute('aria-current', 'true');
  await row.tap();
  await expect(heading(page, '反馈&建议')).toBeHidden();

  await row.tap();
  const message = page.getByRole('textbox', { name: /感谢您宝贵的意见/ });
  await message.fill('周视图里能不能');
  await button(page, '新需求').tap();
  await page.setViewportSize({ width: 400, height: 800 });
  await expect(row).toBeHidden();
  await expect(message).toHaveValue('周视图里能不能');
  await expect(button(page, '新需求')).toHaveAttribute('aria-pressed', 'true');
  await goBack(page);
  await expect(row).toBeVisible();
});

test('feedback with a picture is answered; the answer is marked as new until one device has shown it', async ({
  page,
  server,
}) => {
  test.slow();
  const account = addMember(server);
  const { backend } = server;
  await openProfile(page, server, account);
  await button(page, '反馈建议').tap();
  await button(page, '提交').tap();
  await expect(page.getByText('请输入建议')).toBeVisible();
  const chooser = page.waitForEvent('filechooser');
  await button(page, '添加图片').tap();
  await (await chooser).setFiles(await fourColours());
  const message = page.getByRole('textbox', { name: /感谢您宝贵的意见/ });
  await message.fill('周视图里能不能长按任务？');
  await expect(button(page, '提交')).toBeEnabled();
  await button(page, '提交').tap();
  await expect(page.getByText('谢谢你的声音')).toBeVisible();
  await expect(message).toHaveValue('');
  await expect(button(page, '图片1')).toBeHidden();

  const sent = () => backend.records.list(account, 'Suggestion')[0];
  await expect.poll(() => sent()?.attachment).toHaveLength(1);
  backend.feedbackReplies.add(sent()!, { author: null, createdAt: Date.now(), content: '可以，长按就行。' });
  backend.deliveries.add(account, { answeredFeedback: sent()!._id });
  await page.reload();
  await tab(page, '我的').tap();
  await button(page, '反馈建议').tap();
  await expect(page.getByRole('img', { name: '有新回复' })).toBeVisible();
  await button(page, '我的反馈').tap();
  await page.getByText('有新回复').tap();
  await expect(page.getByText('可以，长按就行。')).toBeVisible();

  await page.route('**/suggestion/reply', (route) => route.abort());
  await button(page, '回复').tap();
  const answer = page.getByRole('textbox', { name: '回复' });
  await answer.fill('谢谢！');
  await button(page, '发送').tap();
  await expect(page.getByText('网络异常，请稍后重试')).toBeVisible();
  await expect(answer).toHaveValue('谢谢！');
  await page.unroute('**/suggestion/reply');
  await button(page, '发送').tap();
  await expect(page.getByRole('article')).toHaveCount(2);
  await goBack(page);
  await expect(page.getByText('有新回复')).toBeHidden();
  await expect.poll(() => sent()?.hasRead).toBe(true);
});
