// What is overdue, put in order under a finger: one by one, and all at once.
import { TaskStatus } from '../src/core/schema/Task.ts';
import { enterApp, openInbox } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf } from './tools/touch.ts';

const test = testOnPage('app');

test('overdue tasks go to today at once, but not one that another device has finished meanwhile', async ({
  page,
}) => {
  // Fixed before the app starts, because every expected date and count below rests on it being
  // Friday morning in China.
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
  // The series have no such button: a missed day of a series is made up for, not moved.
  await expect(postpone).toBeHidden();
  await expect(page.getByText('全部完成至今')).toBeVisible();
  await tab('常规任务(2)').tap();
  await postpone.tap();
  // The other device's change arrives while the question is open. The tasks to move must therefore
  // be chosen at the confirmation, or the finished one would be moved too.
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
  // A moved task keeps its time of day: 14:30 in China is 06:30 UTC, now on the seventh. Tasks
  // without a time stand at the last millisecond of their day, 15:59:59.999 UTC, and the finished
  // and the abandoned one keep their old dates.
  expect(stored.map(({ time, status }) => [time, status])).toEqual([
    ['2025-03-07T06:30:00.000Z', TaskStatus.Normal],
    ['2025-03-05T15:59:59.999Z', TaskStatus.Finished],
    ['2025-03-06T15:59:59.999Z', TaskStatus.Abandoned],
    ['2025-03-07T00:00:00.000Z', TaskStatus.Normal],
  ]);
});

test('a series tells of the days that were missed and of today, though nobody has stored them', async ({
  page,
}) => {
  await page.clock.install({ time: new Date('2025-02-01T10:00:00+08:00') });
  await enterApp(page);
  await page.evaluate(() => window.app.addSeries('买菜', '2025-02-01 07:00', { repeat: 1 }));
  // Jumps over more than six weeks in which the app had no chance to store the single days.
  await page.clock.setSystemTime(new Date('2025-03-20T10:00:00+08:00'));
  await page.evaluate(() => window.app.openPage('HomeSearch'));
  await page.getByRole('tab', { name: '周期任务' }).tap();
  await expect(page.getByText('今天 07:00(周四)')).toBeVisible();

  await page.evaluate(() => window.app.openPage('ExpiredTasksPage'));
  await page.getByRole('tab', { name: '周期任务(1)' }).tap();
  const card = page.getByRole('article').filter({ hasText: '买菜' });
  const days = card.getByRole('button', { name: / 07:00/ });
  // Only the latest 31 missed days are listed, though the series began on 1 February: 12 from 17
  // to 28 February and 19 up to 19 March. Today is not overdue and is left out.
  await expect(days).toHaveCount(31);
  await expect(days.first()).toHaveText('02月17日 07:00(周一)');
  await expect(days.last()).toHaveText('03月19日 07:00(周三)');

  await card.getByRole('button', { name: '买菜未完成' }).last().tap();
  await expect(card.getByRole('button', { name: '买菜已完成' })).toBeVisible();
  // The ticked day leaves the list, so the one before it is now the last.
  await expect(days.last()).toHaveText('03月18日 07:00(周二)');
  await days.last().tap();
  await expect(page.getByRole('button', { name: '时间 03月18日 07:00' })).toBeVisible();
});

test('tasks ticked off quickly are those that the finger aimed at, in every list', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  const addThree = (days: number) =>
    page.evaluate((away) => {
      const day = new Date(Date.now() + away * 86_400_000).toLocaleDateString('sv');
      return ['打电话', '买牛奶', '洗车'].map((title) => window.app.addTask(title, day));
    }, days);
  const tickAll = async (ids: readonly string[]) => {
    // Only the marks of the page in front, since pages behind it are inert and may show tasks of
    // their own.
    const marks = page.getByTestId('task-status').and(page.locator(':not([inert] *)'));
    await expect(marks).toHaveCount(ids.length);
    // A trial makes all the checks before a tap, such as that the mark has stopped moving, but
    // does not tap. The places read next are then final.
    await marks.last().tap({ trial: true });
    // All places are measured before the first tap. If the list closed up after each tick, the
    // later taps would hit other tasks, and the poll below would show it.
    const places = await Promise.all((await marks.all()).map(centreOf));
    // All at once: a busy machine would stretch the time between taps that are waited for.
    await Promise.all(places.flatMap((at) => [finger.down(at), finger.up()]));
    const statuses = () => page.evaluate((all) => all.map((id) => window.app.statusOf(id)), ids);
    await expect.poll(statuses).toEqual(ids.map(() => TaskStatus.Finished));
  };
  // The day of the start page puts what is done last, the inbox in a section of its own, and the overdue ones go.
  await tickAll(await addThree(0));
  await openInbox(page);
  await tickAll(await addThree(1));
  // Added before the page is opened, so the list already holds all three when the marks are
  // counted.
  const overdue = await addThree(-1);
  await page.evaluate(() => window.app.openPage('ExpiredTasksPage'));
  await tickAll(overdue);
});
