// What is overdue, put in order under a finger: one by one, and all at once.
import { TaskStatus } from '../src/core/schema/Task.ts';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

test('overdue tasks go to today at once, but not one that another device has finished meanwhile', async ({
  page,
}) => {
  await page.clock.install({ time: new Date('2025-03-07T10:00:00+08:00') });
  await enterApp(page);
  const [moved, done, dropped, today] = await page.evaluate(() => {
    window.app.addSeries('晨跑', '2025-03-05 07:00', { repeat: 1 });
    return [
      window.app.addTask('打电话', '2025-03-04 14:30'),
      window.app.addTask('买牛奶', '2025-03-05'),
      window.app.addTask('洗车', '2025-03-06'),
      window.app.addTask('开会', '2025-03-07 08:00'),
    ] as const;
  });
  await page.evaluate(() => window.app.openPage('ExpiredTasksPage'));
  const tab = (name: string) => page.getByRole('tab', { name, exact: true });
  const card = (title: string) => page.getByRole('article').filter({ hasText: title });
  await expect(tab('常规任务(3)')).toBeVisible();
  await expect(card('打电话')).toContainText('03月04日');

  await card('洗车').getByRole('button', { name: '更多' }).tap();
  await page.getByRole('button', { name: '放弃任务' }).tap();
  await expect(tab('常规任务(2)')).toBeVisible();

  const postpone = page.getByRole('button', { name: '全部顺延' });
  await tab('周期任务(1)').tap();
  await expect(postpone).toBeHidden();
  await expect(page.getByText('全部完成至今')).toBeVisible();
  await tab('常规任务(2)').tap();
  await postpone.tap();
  await page.evaluate(([id, status]) => window.app.receive(id, { status }), [
    done,
    TaskStatus.Finished,
  ] as const);
  await page.getByRole('button', { name: '确定' }).tap();
  await expect(page.getByText('暂无过期任务')).toBeVisible();
  await expect(postpone).toBeHidden();

  const stored = await page.evaluate(
    (ids) => ids.map((id) => window.app.read(id)!),
    [moved, done, dropped, today],
  );
  expect(stored.map(({ time, status }) => [time, status])).toEqual([
    ['2025-03-07T06:30:00.000Z', TaskStatus.Normal],
    ['2025-03-05T15:59:59.999Z', TaskStatus.Finished],
    ['2025-03-06T15:59:59.999Z', TaskStatus.Abandoned],
    ['2025-03-07T00:00:00.000Z', TaskStatus.Normal],
  ]);
});
