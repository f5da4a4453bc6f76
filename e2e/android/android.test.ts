import { enterApp } from '../tools/enterApp.ts';
import { expect, test } from './phone.ts';

test('"back" closes what is open, then the app; the drawer keeps its edge', async ({ page, phone }) => {
  await enterApp(page);
  expect(await phone.does(page, 'edge')).toBe('page');
  await page.getByRole('button', { name: '添加任务' }).tap();
  const input = page.getByTestId('create-task-input');
  await expect(input).toBeVisible();
  expect(await phone.does(page, 'edge')).toBe('back');
  await phone.does(page, 'back');
  await expect(input).toBeHidden();

  await page.evaluate(() => window.app.openPage('AboutUs'));
  await page.getByText('服务协议').tap();
  const heading = page.frameLocator('iframe').getByRole('heading', { name: '服务协议' });
  await expect(heading).toBeVisible();
  await phone.does(page, 'back');
  await expect(heading).toBeHidden();
  await phone.does(page, 'back');
  expect(await phone.does(page, 'reports')).not.toContain('left');
  await phone.does(page, 'back');
  expect(await phone.does(page, 'reports')).toContain('left');
});

test('a link opens the week', async ({ page, phone }) => {
  await enterApp(page);
  await phone.does(page, 'link', 'morvelta://HomeTab/Week');
  await expect(page.getByRole('tab', { name: '周', selected: true })).toBeVisible();
});

test('time and battery can be read over a light theme, also when the phone turns dark', async ({
  page,
  phone,
}) => {
  await enterApp(page);
  await page.evaluate(() => window.app.changeSettings({ themeMode: 'light' }));
  for (const isNight of [true, false]) {
    await phone.does(page, 'night', isNight);
    expect(await phone.does(page, 'signs')).toBe('dark');
  }
});
