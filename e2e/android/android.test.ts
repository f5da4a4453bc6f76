import { enterApp } from '../tools/enterApp.ts';
import { expect, test } from './phone.ts';

test('a reminder rings on the phone, and its press opens the task', async ({ page, phone }) => {
  await enterApp(page);
  const [id, time] = await page.evaluate(() => {
    const reminderConfig = { type: 1, data: 0 };
    return [
      window.app.addTask('交房租', '2099-01-01 09:00', { reminderConfig }),
      new Date('2099-01-01T09:00').getTime(),
    ] as const;
  });
  await expect.poll(() => phone.does(page, 'alarm')).toBe(time);

  await phone.does(page, 'ring', time);
  expect(await phone.does(page, 'shown')).toEqual([id]);
  await phone.does(page, 'press', id);
  const dialog = page.getByRole('dialog').filter({ hasText: '任务提醒' });
  await expect(dialog).toContainText('交房租');
});

test('"back" closes what is open, and then the app', async ({ page, phone }) => {
  await enterApp(page);
  await page.getByRole('button', { name: '添加任务' }).tap();
  const input = page.getByTestId('create-task-input');
  await expect(input).toBeVisible();
  await phone.does(page, 'back');
  await expect(input).toBeHidden();
  expect(await phone.does(page, 'reports')).not.toContain('left');
  await phone.does(page, 'back');
  expect(await phone.does(page, 'reports')).toContain('left');
});
