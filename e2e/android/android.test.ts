import { enterApp } from '../tools/enterApp.ts';
import { expect, test } from './phone.ts';

test('"back" closes what is open, and then the app', async ({ page, phone }) => {
  await enterApp(page);
  await page.getByRole('button', { name: '添加任务' }).tap();
  const input = page.getByTestId('create-task-input');
  await expect(input).toBeVisible();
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

test('a link opens the week, in a window of 2023 too', async ({ page, phone }) => {
  await page.addInitScript(() => {
    const lacks = [
      [URL, 'parse'],
      [Promise, 'withResolvers'],
      [Map, 'groupBy'],
      [Set.prototype, 'symmetricDifference'],
      ...['some', 'map', 'filter', 'toArray', 'flatMap', 'find', 'forEach', 'reduce'].map((name) => [
        Iterator.prototype,
        name,
      ]),
    ] as [object, string][];
    for (const [owner, name] of lacks) Reflect.deleteProperty(owner, name);
  });
  await enterApp(page);
  await phone.does(page, 'link', 'morvelta://HomeTab/Week');
  await expect(page.getByRole('tab', { name: '周', selected: true })).toBeVisible();
});

test('a window that is too old says so', async ({ page }) => {
  await page.addInitScript(() => {
    CSS.supports = () => false;
  });
  // It never ends loading.
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.getByText('系统组件过旧')).toBeVisible();
});
