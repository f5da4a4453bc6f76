// Day tabs, week and month under a finger: one task is the same in all of them, on every device.
import type { Locator, Page } from '@playwright/test';
import { enterApp, goBack, openDevice, openInbox, signInAs } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf } from './tools/touch.ts';

const test = testOnPage('app');

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** The days of this week from Monday on, "YYYY-MM-DD". */
const daysOfWeek = (page: Page) =>
  page.evaluate(() => {
    const now = new Date();
    const monday = now.getDate() - ((now.getDay() + 6) % 7);
    return Array.from({ length: 7 }, (_, place) => {
      const noon = new Date(now.getFullYear(), now.getMonth(), monday + place, 12);
      return new Date(noon.getTime() - noon.getTimezoneOffset() * 60_000).toISOString().slice(0, 10);
    });
  });

/** In the week: "周三 03月11日". */
const card = (page: Page, day: string) =>
  page.getByRole('region', { name: `${day.slice(5, 7)}月${day.slice(8)}日` });
const titles = (page: Page, day: string) => card(page, day).getByTestId('task-title');
const row = (page: Page, day: string, title: string) =>
  card(page, day)
    .getByTestId('task-row')
    .and(page.getByLabel(title, { exact: true }));

test('a task is carried to another day, keeps its time and comes first there, on every device', async ({
  page,
  finger,
  browser,
  server,
}) => {
  test.slow();
  const account = server.backend.accounts.create();
  await signInAs(page, account, server);
  await enterApp(page);
  const days = await daysOfWeek(page);
  const [monday, tuesday, wednesday] = days as [string, string, string];
  await page.evaluate(
    ([first, third]) => {
      window.app.addSeries('跑步', `${first} 07:00`, { repeat: 1 });
      window.app.addTask('开会', `${first} 14:30`);
      window.app.addTask('买菜', `${third} 06:00`);
    },
    [monday, wednesday] as const,
  );
  await tab(page, '周').tap();
  await expect(titles(page, monday)).toHaveText(['跑步', '开会']);

  const carry = async (title: string, from: string, to: string) =>
    finger.dragAfterLongPress(await centreOf(row(page, from, title)), await centreOf(card(page, to)));
  await carry('开会', monday, wednesday);
  await expect(titles(page, wednesday)).toHaveText(['开会', '买菜', '跑步']);
  // One day of a series moves alone.
  await carry('跑步', monday, tuesday);
  await expect(titles(page, tuesday)).toHaveText(['跑步', '跑步']);
  await expect(titles(page, monday)).toHaveCount(0);
  await expect(titles(page, wednesday)).toHaveCount(3);

  // Beside Sunday lies the journal.
  const sunday = await centreOf(card(page, days[6]!));
  const start = await centreOf(row(page, wednesday, '买菜'));
  await finger.dragAfterLongPress(start, { x: page.viewportSize()!.width - sunday.x, y: sunday.y });
  await finger.down(start);
  await page.waitForTimeout(600);
  await finger.glide(start, await centreOf(card(page, monday)));
  await expect(card(page, monday)).toHaveAttribute('data-hovered');
  await finger.cancel();
  await expect(titles(page, wednesday)).toHaveCount(3);
  await expect(titles(page, monday)).toHaveCount(0);

  // What changes while the first sync runs waits for the next one, which the next start brings.
  await page.reload();
  await expect.poll(() => server.backend.records.list(account, 'TaskV1').length).toBeGreaterThan(0);
  const tablet = await openDevice(browser, server, account);
  await tab(tablet, '周').tap();
  await expect(titles(tablet, wednesday).first()).toHaveText('开会');
  await card(tablet, wednesday).getByRole('heading').getByRole('button').tap();
  await expect(tablet.getByRole('dialog').getByRole('article').first()).toContainText('14:30');
});

test('the sheet of a day, the month, the week and the day tabs agree on a task', async ({ page, finger }) => {
  test.slow();
  await enterApp(page);
  await tab(page, '月').tap();
  const cell = page.locator(':not([inert]) > div > [role="grid"] [aria-current]');
  await expect(cell).toHaveAccessibleName(/，0个任务$/);
  await cell.tap();
  const sheet = page.getByRole('dialog', { name: /日 \d个任务$/ });
  await expect(sheet).toHaveAccessibleName(/日 0个任务$/);
  await sheet.getByRole('button', { name: '添加任务' }).tap();
  await expect(page.getByTestId('create-task-input')).toBeFocused();
  await page.keyboard.type('买牛奶');
  await page.keyboard.press('Enter');
  // "Back" closes the upper sheet alone.
  await page.evaluate(() => history.back());
  await expect(page.getByTestId('create-task-input')).toBeHidden();
  await expect(sheet).toContainText('任务 0/1');
  await expect(sheet).toHaveAccessibleName(/日 1个任务$/);
  await sheet.getByRole('button', { name: '买牛奶未完成' }).tap();
  await expect(sheet).toContainText('任务 1/1');
  await page.evaluate(() => history.back());
  await expect(sheet).toBeHidden();

  const struck = page.getByText('买牛奶').and(page.locator('[data-struck=true]:visible'));
  await expect(cell).toHaveAccessibleName(/，1个任务$/);
  await tab(page, '周').tap();
  await expect(struck).toBeVisible();
  await tab(page, '首页').tap();
  await expect(struck).toBeVisible();

  await tab(page, '月').tap();
  await cell.tap();
  const row = page.getByRole('dialog').getByRole('article');
  // The sheet is still coming up.
  await row.tap({ trial: true });
  const { x, y } = await centreOf(row);
  await finger.swipe({ x: x + 100, y }, { x: x - 100, y });
  await button(page, '删除').tap();
  await page.getByRole('dialog', { name: '删除任务' }).getByRole('button', { name: '删除' }).tap();
  await expect(cell).toHaveAccessibleName(/，0个任务$/);
  for (const name of ['周', '首页']) {
    await tab(page, name).tap();
    await expect(struck).toHaveCount(0);
  }
});

test('a new week and month begin without a touch', async ({ page }) => {
  test.slow();
  // Sunday, the last day of the month
  await page.clock.install({ time: new Date('2027-01-31T23:58:00+08:00') });
  await enterApp(page);
  await tab(page, '月').tap();
  await tab(page, '周').tap();
  await expect(page.getByText('本周', { exact: true })).toBeVisible();
  await expect(card(page, '2027-01-31')).toContainText('(今)');
  await page.clock.runFor('03:00');
  await expect(page.getByText('回到本周')).toBeVisible();
  await expect(card(page, '2027-01-31')).not.toContainText('(今)');
  await tab(page, '月').tap();
  await expect(page.getByText('回到本月')).toBeVisible();
  await tab(page, '首页').tap();
  await expect(tab(page, '01/31')).toBeVisible();
  await expect(page.getByText('2027-02-01 暂无任务')).toBeVisible();
});

test('a chosen day stays chosen overnight, and who looked at today sees the new one', async ({ page }) => {
  await page.clock.install({ time: new Date('2027-03-10T23:58:00+08:00') });
  await enterApp(page);
  const showsDay = (day: string) => expect(page.getByText(`${day} 暂无任务`)).toBeInViewport({ ratio: 1 });
  const passMidnight = () => page.clock.runFor('03:00');
  await tab(page, '03/11').tap();
  await showsDay('2027-03-11');
  await passMidnight();
  await expect(tab(page, '今天')).toHaveAttribute('aria-selected', 'true');
  await showsDay('2027-03-11');

  await page.clock.fastForward('23:57:00');
  await passMidnight();
  await expect(tab(page, '今天')).toHaveAttribute('aria-selected', 'true');
  await showsDay('2027-03-12');

  await tab(page, '03/14').tap();
  await page.clock.fastForward('23:57:00');
  await passMidnight();
  await expect(tab(page, '03/14')).toHaveAttribute('aria-selected', 'true');
  await showsDay('2027-03-14');
});

test('arrow keys turn the week, a wheel the week and the month, but not over a list that scrolls', async ({
  page,
}) => {
  await page.clock.install({ time: new Date('2027-03-10T10:00:00+08:00') });
  await enterApp(page);
  await page.evaluate(() => window.app.addManyTasks(20, 1));
  await tab(page, '周').tap();
  const dayName = (day: string) => card(page, day).getByRole('heading').getByRole('button');
  // Once the tab has come to the front.
  await expect(async () => {
    await dayName('2027-03-11').focus();
    await expect(dayName('2027-03-11')).toBeFocused({ timeout: 100 });
  }).toPass();
  await page.keyboard.press('ArrowRight');
  await expect(dayName('2027-03-18')).toBeFocused();
  await page.keyboard.press('ArrowLeft');
  await expect(dayName('2027-03-11')).toBeFocused();

  const turnWheelOver = async (place: Locator, x: number, y: number) => {
    const centre = await centreOf(place);
    await page.mouse.move(centre.x, centre.y);
    await page.mouse.wheel(x, y);
    // The next one is another turn.
    await page.waitForTimeout(300);
  };
  await turnWheelOver(card(page, '2027-03-10'), 0, 100);
  await expect(titles(page, '2027-03-10').first()).toBeVisible();
  await turnWheelOver(card(page, '2027-03-11'), 0, 100);
  await expect(card(page, '2027-03-18')).toBeInViewport({ ratio: 1 });
  await turnWheelOver(card(page, '2027-03-18'), -100, 0);
  await expect(card(page, '2027-03-11')).toBeInViewport({ ratio: 1 });

  await tab(page, '月').tap();
  const today = page.getByRole('gridcell', { name: /^2027-03-10/ }).last();
  await expect(today).toBeInViewport({ ratio: 1 });
  await turnWheelOver(today, 0, 100);
  await expect(button(page, '2027-04 回到本月')).toBeVisible();
});

test('the week narrows to a chosen tag until the tag is deleted, and marks the days with a written diary', async ({
  page,
}) => {
  await enterApp(page);
  const [monday, tuesday] = (await daysOfWeek(page)) as [string, string];
  await page.evaluate(
    ([first, second]) => {
      window.app.addTask('打电话', first, { tagId: window.app.addTag('家人') });
      window.app.addTask('买菜', first);
      // Another device has opened the same day.
      window.app.addDiaries({ day: first }, { day: first, content: '晴' }, { day: second, content: ' ' });
    },
    [monday, tuesday] as const,
  );
  await tab(page, '周').tap();
  await expect(card(page, monday).getByLabel('有日记')).toBeVisible();
  await expect(card(page, tuesday).getByLabel('有日记')).toBeHidden();
  await expect(titles(page, monday)).toHaveCount(2);

  await button(page, '筛选').tap();
  await button(page, '标签筛选').tap();
  await button(page, '家人').tap();
  await page.keyboard.press('Escape');
  await expect(titles(page, monday)).toHaveText(['打电话']);
  await page.evaluate(() => window.app.openPage('TagManagerPage'));
  // Once the page has come to rest.
  await expect(async () => {
    await button(page, '家人').press('ArrowLeft');
    await button(page, '删除').press('Enter', { timeout: 1000 });
  }).toPass();
  await expect(button(page, '家人')).toBeHidden();
  await goBack(page);
  await expect(titles(page, monday)).toHaveCount(2);
  await expect(page.getByLabel('已筛选')).toBeHidden();
});

test('a task lands on the day that the screen showed at the lift, when another device lets weeks begin on Sunday meanwhile', async ({
  page,
  finger,
}) => {
  // A Wednesday: on a Sunday the present week would be another one from then on.
  await page.clock.install({ time: new Date('2027-01-27T10:00:00+08:00') });
  await enterApp(page);
  const [monday, tuesday, wednesday] = (await daysOfWeek(page)) as [string, string, string];
  await page.evaluate((day) => window.app.addTask('开会', `${day} 14:30`), monday);
  await tab(page, '周').tap();
  const start = await centreOf(row(page, monday, '开会'));
  const end = await centreOf(card(page, wednesday));
  await finger.down(start);
  await page.waitForTimeout(600);
  await page.evaluate(() => window.app.startWeekOn(0));
  await finger.glide(start, end);
  await finger.up();
  await expect(titles(page, wednesday)).toHaveText(['开会']);
  await expect(titles(page, monday)).toHaveCount(0);
  await expect(titles(page, tuesday)).toHaveCount(0);
});

test('a day with 300 tasks opens at once, and its sheet scrolls to the last one', async ({ page }) => {
  await enterApp(page);
  await page.evaluate(() => window.app.addManyTasks(300, 1));
  // While the start page scrolls there is no hole where its diary card was.
  const firstTitle = page.getByTestId('task-title').first();
  const top = await firstTitle.evaluate(async (title) => {
    const list = title.closest('.scroller')!;
    list.scrollTop = 420;
    for (const _ of ['scrolled', 'drawn']) await new Promise(requestAnimationFrame);
    return list.querySelector('[data-testid=task-title]')!.getBoundingClientRect().top;
  });
  expect(top).toBeLessThan(110);

  await tab(page, '月').tap();
  await page.locator(':not([inert]) > div > [role="grid"] [aria-current]').tap();
  const rows = page.getByRole('dialog', { name: '日 300个任务' }).getByRole('article');
  await expect(rows.first()).toBeInViewport({ ratio: 1 });
  expect(await rows.count()).toBeLessThan(60);
  const seen = new Set<string>();
  await expect(async () => {
    for (const title of await rows.getByTestId('task-title').allInnerTexts()) seen.add(title);
    await rows.last().scrollIntoViewIfNeeded();
    expect(seen.size).toBe(300);
  }).toPass({ intervals: [50] });
});

test.describe('on a journey', () => {
  // The zone of the settings could not be left.
  test.use({ timezoneId: '' });

  test('what is due tonight stands under today, by the clocks there', async ({ page }) => {
    const device = await page.context().newCDPSession(page);
    const arriveIn = async (zone: string) => {
      for (const timezoneId of ['', zone]) await device.send('Emulation.setTimezoneOverride', { timezoneId });
    };
    await arriveIn('Asia/Shanghai');
    await page.clock.install({ time: new Date('2027-03-10T10:00:00+08:00') });
    await enterApp(page);
    // 20:00 in Paris, on the 10th.
    await page.evaluate(() => window.app.addTask('看电影', '2027-03-11 03:00'));
    await openInbox(page);
    const section = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}\\s*1$`) });
    await expect(section('未来')).toBeVisible();
    await arriveIn('Europe/Paris');
    await page.clock.runFor('02:00');
    await expect(section('今日')).toBeVisible();
  });
});
