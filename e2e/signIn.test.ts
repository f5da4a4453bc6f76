// A visitor becomes a formal user.
import { enterApp, pullDrawer } from './tools/enterApp.ts';
import { expect, test } from './test.ts';

const ADDRESS = 'lin@example.com';

test('a visitor signs in by e-mail code, after agreeing to the terms', async ({ page, server, finger }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const field = (name: string) => page.getByRole('textbox', { name });
  await enterApp(page);
  await pullDrawer(finger);
  await button('游客').tap();

  // What belongs to one way of signing in is gone with it.
  await field('请输入手机号').fill('13800138001');
  await button('获取验证码').tap();
  await expect(field('请输入手机号')).not.toBeEditable();
  await button('邮箱登录').tap();
  await expect(button('获取验证码')).toBeVisible();

  const signIn = button('邮箱登录').last();
  await field('请输入邮箱地址').fill('lin@example');
  await button('获取验证码').tap();
  await expect(page.getByText('请输入正确的邮箱地址')).toBeVisible();
  await expect(signIn).toBeDisabled();
  await field('请输入邮箱地址').fill(ADDRESS);
  await button('获取验证码').tap();
  await expect.poll(() => server.sentCodes.get(ADDRESS)).toBeDefined();

  await field('请输入验证码').fill('x');
  await signIn.tap();
  await button('取消').tap();
  await expect(page.getByRole('checkbox')).not.toBeChecked();
  await signIn.tap();
  await button('同意').tap();
  await expect(page.getByText('验证码错误或已过期')).toBeVisible();

  await field('请输入验证码').fill(server.sentCodes.get(ADDRESS)!);
  await signIn.tap();
  await expect(page.getByText('登录成功!')).toBeVisible();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});
