// A series on its own page, under a finger: a look at it changes nothing, a change reaches all its days.
import type { Page } from '@playwright/test';
import { enterApp, goBack, openInbox } from './tools/enterApp.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { pauseBetweenPresses } from './tools/touch.ts';
import { expect } from './test.ts';

const test = testOnPage('app');

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

/** Today's occurrence of a daily run, with one of its two sub-tasks done. */
const addHalfDone = (page: Page) =>
  page.evaluate(() => {
    const subTasks = [window.app.checkItem('热身'), window.app.checkItem('带水')];
    const [id] = window.app.addSeries(
      '晨跑',
      '2025-03-07 07:00',
      { repeat: 1 },
      { subTasks, detail: '慢慢跑' },
    );
    const [first, second] = window.app.read(id)!.subTasks;
    window.app.receive(id, { subTasks: [{ ...first, status: 2 }, second] as never });
    return id;
  });

/** On the page of the series. */
async function chooseRepeat(page: Page, name: string): Promise<void> {
  await button(page, /^重复/).tap();
  await button(page, /^重复/).last().tap();
  await pauseBetweenPresses(page);
  await button(page, name).tap();
  await pauseBetweenPresses(page);
  await button(page, '确定').tap();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(button(page, new RegExp(`^重复\\s*${name}`))).toBeVisible();
}

test.beforeEach(async ({ page }) => {
  await page.clock.install({ time: new Date('2025-03-07T10:00:00+08:00') });
  await enterApp(page);
});

test('whoever looks through a series leaves its days as they are; deleted, it takes their pages along', async ({
  page,
}) => {
  const id = await addHalfDone(page);
  const read = () => page.evaluate((taskId) => window.app.read(taskId)!, id);
  const before = await read();
  await page.evaluate((taskId) => window.app.openTaskDetail(taskId), id);
  await button(page, /查看规则$/).tap();
  await expect(page.getByText('当前是源任务，修改行为会影响整个周期；新的重复从今天起生效')).toBeVisible();
  await field(page, '子任务').first().tap();
  await field(page, '子任务').last().tap();
  await field(page, '这里输入描述...').tap();
  await goBack(page);
  await expect(page.getByText('子任务 ( 1 / 2 )')).toBeVisible();
  expect(await read()).toEqual(before);

  await button(page, /查看规则$/).tap();
  await expect(page.getByText('当前是源任务，修改行为会影响整个周期；新的重复从今天起生效')).toBeVisible();
  // Below it the day's page has such a field too, until it is covered.
  await field(page, '这里输入描述...').last().fill('快点跑');
  await goBack(page);
  await expect(field(page, '这里输入描述...').first()).toHaveValue('快点跑');
  expect((await read()).subTasks).toEqual(before.subTasks);

  await button(page, /查看规则$/).tap();
  await button(page, '更多').last().tap();
  await button(page, '删除').tap();
  await button(page, '确定').tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect(page.getByText('该任务可能已被删除或不存在')).toHaveCount(0);
});

test('the calendar of a series leads to each of its days and back, and follows a new repeat', async ({
  page,
}) => {
  await addHalfDone(page);
  await openInbox(page);
  await page.setViewportSize({ width: 1280, height: 844 });
  await page.getByRole('tab', { name: '周期任务' }).tap();
  await button(page, /重复类型/).tap();
  await page.getByRole('tab', { name: '日历预览' }).tap();
  const day = (name: string) => page.getByRole('gridcell', { name, exact: true }).first();
  await expect(day('3月6日 周四')).toBeDisabled();
  await day('3月10日 周一').tap();
  await expect(button(page, /^时间\s*03月10日 07:00/)).toBeVisible();
  await button(page, '晨跑未完成').last().tap();
  await button(page, '返回').tap();
  await expect(day('3月10日 周一').locator('[data-status="2"]')).toBeVisible();

  await page.getByRole('tab', { name: '周期规则' }).tap();
  await chooseRepeat(page, '每周重复');
  await page.getByRole('tab', { name: '日历预览' }).tap();
  await expect(day('3月11日 周二')).toBeDisabled();
  await expect(day('3月14日 周五')).toBeEnabled();
  // What was ticked stays.
  await expect(day('3月10日 周一').locator('[data-status="2"]')).toBeVisible();

  await page.setViewportSize({ width: 390, height: 844 });
  await expect(page.getByRole('tab', { name: '首页' })).toBeHidden();
  // The list's own has gone.
  await expect(button(page, '更多')).toHaveCount(1);
  await button(page, '更多').tap();
  await button(page, '删除').tap();
  await button(page, '确定').tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect(page.getByText('晨跑')).toBeHidden();
  // The tab of series has gone with the only one. When it comes back, nobody has chosen it.
  await page.evaluate(() => window.app.addSeries('浇花', '2025-03-07', { repeat: 1 }));
  await expect(page.getByRole('tab', { name: '周期任务' })).toHaveAttribute('aria-selected', 'false');
});

test('what somebody did on a day stays through another repeat and back; from today on all other days follow', async ({
  page,
}) => {
  await page.evaluate(() => window.app.addSeries('晨跑', '2025-03-07 07:00', { repeat: 1 }));
  await page.evaluate(() => window.app.saved());
  // A Sunday
  await page.clock.setSystemTime(new Date('2025-03-16T10:00:00+08:00'));
  await page.reload();
  await page.getByRole('tab', { name: '周', exact: true }).tap();
  const days = page.locator('section:not([inert] *)').filter({ has: page.getByTestId('task-title') });
  await expect(days).toHaveCount(7);
  await days.filter({ hasText: '周六' }).getByRole('button', { name: '晨跑未完成' }).tap();
  await days.filter({ hasText: '周二' }).getByTestId('task-row').tap();
  await field(page, '这里输入描述...').fill('膝盖疼');

  await button(page, /查看规则$/).tap();
  await chooseRepeat(page, '每周工作日');
  await goBack(page);
  await expect(button(page, /每周工作日\s*查看规则$/)).toBeVisible();
  await expect(field(page, '这里输入描述...')).toHaveValue('膝盖疼');
  await goBack(page);
  await expect(days).toHaveText([/周二/, /周六/]);

  await days.filter({ hasText: '周二' }).getByTestId('task-row').tap();
  await button(page, /查看规则$/).tap();
  await chooseRepeat(page, '每天重复');
  await goBack(page);
  await expect(field(page, '这里输入描述...')).toHaveValue('膝盖疼');
  await goBack(page);
  await expect(days).toHaveText([/周二/, /周六/, /周日/]);
  await expect(page.locator('[data-struck=true]:visible')).toHaveText(['晨跑']);
});

test('a series that has lost its repeat elsewhere goes when its page is closed; its days stay', async ({
  page,
}) => {
  const [first, master] = await page.evaluate(() =>
    window.app.addSeries('晨跑', '2025-03-07 07:00', { repeat: 1 }),
  );
  const isThere = () =>
    page.evaluate((ids) => ids.map((id) => window.app.read(id) !== null), [first, master]);
  await page.evaluate((id) => window.app.receive(id, { repeat: 0 }), master);
  await page.evaluate((id) => window.app.openTaskDetail(id, 'MasterTaskDetail'), master);
  await expect(button(page, /^重复\s*不重复/)).toBeVisible();
  expect(await isThere()).toEqual([true, true]);
  await goBack(page);
  await expect.poll(isThere).toEqual([true, false]);
});
