// What the phone does while the app is closed: it rings, and fills the home screen.
import type { Locator, Page } from '@playwright/test';
import { formatDateToYMD } from '../../src/core/dates/day.ts';
import { enterApp } from '../tools/enterApp.ts';
import { expect, test } from './phone.ts';

/**
 * Passed as the last argument of a widget request, to say which of the two widgets is read.
 */
const [TODAY, WEEK] = [1, 2];

/**
 * The name has to stand at the start and be followed by white space or nothing, so a button that
 * also shows its value is found by its label alone. The name goes into the pattern unescaped.
 */
const button = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name: new RegExp(`^${name}(\\s|$)`) });
const reminder = (page: Page) => page.getByRole('dialog').filter({ hasText: '任务提醒' });

/** For the 15th of the next month. */
async function saveReminder(page: Page): Promise<void> {
  await button(page, '添加任务').tap();
  await page.getByTestId('create-task-input').fill('交房租');
  await page.getByTestId('create-task-time').tap();
  const sheet = page.getByRole('dialog', { name: '日期' });
  await button(sheet, '下个月').tap();
  const now = new Date();
  // In December the month overflows into the next year: month 12 of 2025 is January 2026. The 15th
  // of the next month is still to come whatever today is, so the alarm can't lie in the past.
  const day = formatDateToYMD(new Date(now.getFullYear(), now.getMonth() + 1, 15));
  // A grid whose parent is inert is passed over, so the tap goes to a month that the user can
  // reach.
  await sheet.locator(`:not([inert]) > [role="grid"] [data-day="${day}"]`).tap();
  await button(sheet, '时间').tap();
  await button(page.getByRole('dialog', { name: '时间' }), '确定').tap();
  await expect(button(sheet, '提醒')).toContainText('准时');
  await button(sheet, '确定').tap();
  await page.getByTestId('create-task-send').tap();
}

test('a reminder rings with the app closed, also after a restart of the phone, and its press opens the task', async ({
  page,
  context,
  phone,
}) => {
  await enterApp(page);
  await saveReminder(page);
  // Saving doesn't wait for the alarm, so it is polled for. The page may close only when the alarm
  // is set, as nothing of the page runs afterwards.
  await expect.poll(() => phone.does(page, 'alarm')).toBeGreaterThan(Date.now());
  await page.close();

  // Without a page the phone is asked with null. The time is kept to compare it after the restart,
  // and to ring at exactly that moment.
  const time = await phone.does(null, 'alarm');
  await phone.does(null, 'restart');
  expect(await phone.does(null, 'alarm')).toBe(time);
  await phone.does(null, 'ring', time);
  const [shown] = await phone.does<string[]>(null, 'shown');
  await phone.does(null, 'press', shown);
  const again = await context.newPage();
  await again.goto('/');
  await expect(reminder(again)).toContainText('交房租');
});

test('who saves a reminder and refuses notifications is told where to allow them', async ({
  page,
  phone,
}) => {
  await enterApp(page);
  await phone.does(page, 'refuse');
  await saveReminder(page);
  // Each round asks the phone again and gives the message one second to appear.
  await expect(async () => {
    // The window tells the page of the answer.
    await phone.does(page, 'alarm');
    await expect(page.getByText('请在系统设置中允许通知')).toBeVisible({ timeout: 1000 });
  }).toPass();
});

test('a daily series rings on and stands on the home screen, until the user signs out', async ({
  page,
  context,
  phone,
}) => {
  await enterApp(page);
  const times = await page.evaluate(() => {
    // Hours beyond 23 run on into later days: place 2 gives hour 57, which is 09:00 on the day
    // after tomorrow. Today is split off, because the series starts tomorrow; the other 29 times
    // are returned for the rings.
    const [today, ...days] = Array.from({ length: 30 }, (_, place) =>
      new Date().setHours(24 * place + 9, 0, 0, 0),
    );
    // The Swedish locale writes a date as YYYY-MM-DD.
    const [day, next] = [today!, days[0]!].map((time) => new Date(time).toLocaleDateString('sv'));
    window.app.addTask('买牛奶', day!);
    const reminderConfig = { type: 1, data: 0 };
    window.app.addSeries('吃药', `${next} 09:00`, { repeat: 1 }, { reminderConfig });
    return days;
  });
  await page.evaluate(() => {
    // The page stays in front during the test, so an own property hides the real state before the
    // event tells the app to look at it.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await expect.poll(() => phone.does<string[]>(page, 'widget', TODAY)).toContain('买牛奶');
  expect(await phone.does<string[]>(page, 'widget', WEEK)).toContain('买牛奶');
  // The rings below come with the page closed, so a good supply must have been handed to the phone
  // by now.
  await expect.poll(() => phone.does<number>(page, 'pending')).toBeGreaterThan(20);
  await page.close();

  // After the fifth ring (place 4) five are shown; from the twentieth on the count stays at 20, up
  // to the last of the 29.
  for (const [place, time] of times.entries()) {
    await phone.does(null, 'ring', time);
    // Android drops what goes beyond its limit, so the oldest make room in time.
    expect(await phone.does(null, 'shown')).toHaveLength(Math.min(place + 1, 20));
  }
  const shown = await phone.does<string[]>(null, 'shown');
  await phone.does(null, 'press', shown[0]);
  const again = await context.newPage();
  await again.goto('/');
  await expect(reminder(again)).toContainText('吃药');

  await again.evaluate(() => window.app.signOut());
  await expect.poll(() => phone.does(again, 'shown')).toEqual([]);
  await expect.poll(() => phone.does<string[]>(again, 'widget', TODAY)).toContain('unknown');
  // Read once without polling: when the widget has forgotten the tasks, the alarm must be gone
  // too.
  expect(await phone.does(again, 'alarm')).toBe(0);
});
