// Many tasks at once, under a finger: ticked, changed together, and nothing changed that can't be seen.
import type { Page } from '@playwright/test';
import { enterApp, openInbox } from './tools/enterApp.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { expect } from './test.ts';
import { centreOf } from './tools/touch.ts';

const test = testOnPage('app');

const TODAY = '2025-03-07';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const box = (page: Page, title: string) => page.getByRole('checkbox', { name: title, exact: true });
/**
 * Confirms, and waits until the edit page is gone. The tests read the tasks or start the next
 * round only after that.
 */
const agree = async (page: Page) => {
  await button(page, '确定').tap();
  await expect(page.getByRole('heading', { name: '批量编辑' })).toBeHidden();
};

test.beforeEach(async ({ page }) => {
  // Installed before the app starts, so the app never sees the real date. The clock goes on
  // running from there.
  await page.clock.install({ time: new Date(`${TODAY}T10:00:00+08:00`) });
  await enterApp(page);
});

test('the ticked tasks of a list are changed together, but none that has left it meanwhile', async ({
  page,
}) => {
  await openInbox(page);
  const [milk, bread, car] = await page.evaluate(
    (day) => ['买牛奶', '买面包', '洗车'].map((title) => window.app.addTask(title, day)),
    TODAY,
  );
  // Each round has to begin with nothing ticked, whatever the round before had chosen.
  const start = async () => {
    await button(page, '更多').tap();
    await button(page, '批量编辑').tap();
    await expect(page.getByRole('checkbox', { name: '全选(0)' })).toBeVisible();
  };
  await start();
  await expect(button(page, '删除')).toBeDisabled();
  await box(page, '买牛奶').tap();
  await box(page, '买面包').tap();
  // The page below may have a button of the same name; the last one in the document belongs to the
  // editing.
  await button(page, '更多').last().tap();
  await button(page, '优先级').tap();
  await button(page, '高优先级').tap();
  await agree(page);

  await start();
  // In this second round all three are ticked, including the car that the first round left alone.
  await page.getByRole('checkbox', { name: '全选(0)' }).tap();
  await expect(page.getByRole('checkbox', { name: '取消全选(3)' })).toBeChecked();
  await button(page, '删除').tap();
  // Arrives between the question and its confirmation: the bread is ticked, but now belongs to
  // another list.
  await page.evaluate((id) => window.app.receive(id, { categoryId: 'ffffffffffffffffffffffff' }), bread!);
  await agree(page);
  const stored = await page.evaluate(
    (ids) => ids.map((id) => window.app.read(id)?.level),
    [milk!, bread!, car!],
  );
  // Milk and car are deleted, so reading them gives undefined. The bread is still there, with the
  // level 3 that it got in the first round.
  expect(stored).toEqual([undefined, 3, undefined]);
});

test('the days of a series are deleted alone: it goes on tomorrow', async ({ page, finger }) => {
  await page.evaluate((day) => {
    // Both series began on 1 March and repeat daily, so each has one entry on the 7th. With the
    // three single tasks that makes the five that are counted below.
    window.app.addSeries('晨跑', '2025-03-01 07:00', { repeat: 1 });
    window.app.addSeries('读书', '2025-03-01', { repeat: 1 });
    for (const title of ['买牛奶', '买面包', '洗车']) window.app.addTask(title, day);
  }, TODAY);
  const open = (date: string) => page.evaluate((day) => window.app.editDay(day), date);
  await open(TODAY);
  // Looked up once, before the presses: the first press changes the label from 全选(0) to 取消全选(5),
  // and the second would no longer find the box by its old name.
  const all = await centreOf(page.getByRole('checkbox', { name: '全选(0)' }));
  // The second half of a double press doesn't take it back.
  await Promise.all([finger.down(all), finger.up(), finger.down(all), finger.up()]);
  await expect(page.getByRole('checkbox', { name: '取消全选(5)' })).toBeChecked();
  await button(page, '删除').tap();
  await agree(page);
  await open(TODAY);
  await expect(page.getByText('没有任务', { exact: true })).toBeVisible();
  await page.evaluate(() => history.back());
  // Only the entries of the 7th may be gone. Had the series themselves been deleted, the 8th would
  // be empty as well.
  await open('2025-03-08');
  await expect(box(page, '晨跑')).toBeVisible();
  await expect(box(page, '读书')).toBeVisible();
});

test('the tasks of the day in front are tagged, moved, finished and opened again', async ({
  page,
  finger,
}) => {
  // The order of the returned array matters: first the list, then the tag, and the rest are the
  // tasks, both on the day after today.
  const [list, tag, ...ids] = await page.evaluate(() => [
    window.app.addList('家里的事'),
    window.app.addTag('家人'),
    ...['买牛奶', '买面包'].map((title) => window.app.addTask(title, '2025-03-08')),
  ]);
  const read = () => page.evaluate((taskIds) => taskIds.map((id) => window.app.read(id)!), ids);
  /** Ticks everything, and presses those buttons one after the other. */
  const change = async (...names: string[]) => {
    await button(page, '更多').first().tap();
    await button(page, '批量编辑').tap();
    await page.getByRole('checkbox', { name: '全选(0)' }).tap();
    await expect(page.getByRole('checkbox', { name: '取消全选(2)' })).toBeChecked();
    // A menu opened by one press adds buttons that may share a name with those below it, so the
    // last match is taken each time.
    for (const name of names) await button(page, name).last().tap();
    await agree(page);
  };
  // The app opens on 7 March. Moving 210 pixels to the left brings the 8th to the front, and the
  // editing must then work on that day.
  await finger.swipe({ x: 300, y: 500 }, { x: 90, y: 500 });
  await expect(page.getByRole('tab', { name: '03/08' })).toHaveAttribute('aria-selected', 'true');

  await change('标签', '家人');
  // Every change starts from the result of the one before: the tag is set and removed, the tasks
  // are finished and opened again. Each round also expects two tasks to tick, so finished ones
  // have to stay selectable.
  expect((await read()).map(({ tagId }) => tagId)).toEqual([tag, tag]);
  await change('标签', '无标签');
  expect((await read()).map(({ tagId }) => tagId)).toEqual([null, null]);
  await change('更多', '任务完成');
  expect((await read()).map(({ status }) => status)).toEqual([2, 2]);
  await change('更多', '取消完成');
  expect((await read()).map(({ status }) => status)).toEqual([1, 1]);
  await change('移动', '家里的事');
  expect((await read()).map(({ categoryId }) => categoryId)).toEqual([list, list]);
});
