// The task list under a finger: ticking off, swiping, and dragging between sections.
import type { Locator, Page } from '@playwright/test';
import { keepBusy } from './tools/keepBusy.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, type Point } from './tools/touch.ts';

const test = testOnPage('tasklist');

const row = (page: Page, title: string) =>
  page.getByTestId('task-row').and(page.getByLabel(title, { exact: true }));
/**
 * The name goes on with 未 or 已 right after the title, so one locator finds the mark both before
 * and after it is ticked. The title goes into the pattern as it is, so it must hold no characters
 * that mean something in a regular expression.
 */
const mark = (page: Page, title: string) =>
  page.getByRole('button', { name: new RegExp(`^${title}(未|已)`) });
/** The header of a section with so many tasks. */
const header = (page: Page, title: string, count: number) =>
  page.getByRole('button', { name: new RegExp(`^${title}\\s*${count}(?!\\d)`) });

// Some tests load the page again with a query such as `?rows`, which replaces what was opened
// here.
test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

test('a tap on the mark ticks a task off once; its section shows it when it is opened', async ({ page }) => {
  await mark(page, '书房要不要做到顶书柜').tap();
  // Other tests find 3 finished tasks on a fresh page, so 4 means that the tap counted exactly
  // once.
  await expect(header(page, '无日期', 1)).toBeVisible();
  await expect(header(page, '已完成', 4)).toBeVisible();
  await expect(row(page, '书房要不要做到顶书柜')).toBeHidden();
  await header(page, '已完成', 4).tap();
  await expect(mark(page, '书房要不要做到顶书柜')).toHaveAccessibleName(/已完成$/);
});

test('a double tap on a day of a series ticks off that day alone', async ({ page, finger }) => {
  await page.getByText('周期任务').tap();
  const days = page.getByRole('button', { name: /^\d\d月\d\d日\(周.\)$/ });
  // Read before the taps: once the first day is ticked off, the second one has to stand in its
  // place.
  const next = await days.nth(1).innerText();
  const first = mark(page, '给新家开窗通风').first();
  // Waits until the page has come to rest.
  await first.tap({ trial: true });
  // Measured once, so that both taps hit the same spot of the screen, whatever the first one moves
  // there.
  const { x, y } = (await first.boundingBox())!;
  const at = { x: x + 7, y: y + 7 };
  await keepBusy(page, 'click', 500);
  // The four touches are sent without waiting for one another's answers, so the second tap doesn't
  // hold back until the page has dealt with the first.
  await Promise.all([finger.down(at), finger.up(), finger.down(at), finger.up()]);
  // Had the second tap counted as well, the third day would stand first by now.
  await expect(days.first()).toHaveText(next);
});

test('a swipe shows the actions of a row; a tap closes it, and deleting asks first', async ({
  page,
  finger,
}) => {
  const title = '把地板尾款转给王师傅，转完截图留底';
  const at = await centreOf(row(page, title));
  const swipe = (by: number, ms?: number) => finger.swipe(at, { x: at.x + by, y: at.y }, ms);
  const remove = page.getByRole('button', { name: '删除', exact: true });
  // Short and slow: 50 pixels in 600 ms must leave the row closed, while the 120 pixels further
  // down open it.
  await swipe(-50, 600);
  await expect(remove).toBeHidden();
  await swipe(-120);
  await expect(remove).toBeInViewport();
  await expect(page.getByRole('button', { name: '标签' })).toBeInViewport();
  // The same height as the swipe, so the tap lands on the open row itself.
  await finger.tap({ x: 60, y: at.y });
  await expect(remove).toBeHidden();
  await swipe(-120);
  await remove.tap();
  await expect(page.getByRole('dialog')).toContainText(`确定要删除「${title}」吗？`);
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).tap();
  await expect(row(page, title)).toBeHidden();
});

test('a task dragged onto the header of the finished ones is finished', async ({ page, finger }) => {
  const title = '空调内机位置复尺';
  const { x, y, height } = (await header(page, '已完成', 3).boundingBox())!;
  await finger.dragAfterLongPress(await centreOf(row(page, title)), { x, y: y + height / 2 });
  await expect(header(page, '已完成', 4)).toBeVisible();
  await expect(header(page, '未来', 1)).toBeVisible();
});

test('a finished task stays where it is and says why', async ({ page, finger }) => {
  await header(page, '已完成', 3).tap();
  const at = await centreOf(row(page, '订地板'));
  // The finger stays down while the alert is awaited, so the press lasts as long as the page needs
  // to react to it.
  await finger.down(at);
  await expect(page.getByRole('alert')).toContainText('任务已完成，不能修改顺序');
  // Far enough to carry a row that can be moved to another place; the count at the end shows that
  // this one has not left its section.
  await finger.glide(at, { x: at.x, y: at.y - 200 });
  await finger.up();
  await expect(header(page, '已完成', 3)).toBeVisible();
});

test('a row that was found shows where, even at the end of a long detail', async ({ page }) => {
  await page.goto('/?rows');
  await page.getByLabel('搜索').fill('乳胶漆');
  const detail = page.getByText('最后上乳胶漆。');
  await expect(detail).toBeInViewport();
  // The dots and the line break stand for a beginning that was cut off. As `.` matches no line
  // break, the words found must be in the one line that follows.
  expect(await detail.innerText()).toMatch(/^\.\.\.\n.*最后上乳胶漆。$/);
  // An exact match finds the element that holds nothing but the searched word, which is the part
  // that gets the colour.
  await expect(detail.getByText('乳胶漆', { exact: true })).toHaveCSS('color', 'rgb(250, 71, 120)');
  await page.getByLabel('搜索').fill('墙皮');
  await expect(page.getByText('...')).toBeHidden();
});

test('a title is changed in a sheet, which starts with it each time and keeps what is typed', async ({
  page,
}) => {
  await page.goto('/?rows');
  const head = (name: string) => page.getByRole('button', { name, exact: true });
  const field = page.getByRole('textbox', { name: '做点什么好呢？' });
  await head('催物业补开装修押金收据').tap();
  await expect(field).toHaveValue('催物业补开装修押金收据');
  await field.fill('不要了');
  // Leaves the sheet without saving: when it is opened again, the field has the old title and not
  // what was typed.
  await page.keyboard.press('Escape');
  await head('催物业补开装修押金收据').tap();
  await expect(field).toHaveValue('催物业补开装修押金收据');
  // Nothing has been typed since the sheet was opened, so the field follows the title that comes
  // in.
  await page.evaluate(() => globalThis.receiveTitle('催收据'));
  await expect(field).toHaveValue('催收据');
  await field.fill('拿收据');
  await page.evaluate(() => globalThis.receiveTitle('取收据'));
  // Waits until the new title has reached the page. Without this, the next check could pass merely
  // because nothing had arrived yet.
  await expect(page.getByText('取收据')).toBeVisible();
  await expect(field).toHaveValue('拿收据');
  await page.keyboard.press('Enter');
  await expect(field).toBeHidden();
  // The button is found by its new name, so this shows both that the typed title won and that the
  // focus came back.
  await expect(head('拿收据')).toBeFocused();
});

/** Titles from top to bottom as the screen shows them; a lifted task stands where the others have left room. */
const shownTitles = (page: Page) =>
  page.locator('[data-key]').evaluateAll((elements) => {
    // Elements without a task title are kept for now, because they take up room between the tasks
    // too; they drop out in the last step.
    const rows = elements.map((element) => {
      const { top, bottom } = element.getBoundingClientRect();
      const title = element.querySelector('[data-testid=task-title]')?.textContent;
      return { top, bottom, title, isLifted: element.matches('[data-lifted=true]') };
    });
    const lifted = rows.find(({ isLifted }) => isLifted);
    // Sorted by where they are drawn, as rows that step aside may stand elsewhere than their order
    // in the document says.
    const others = rows.filter((row) => row !== lifted).sort((a, b) => a.top - b.top);
    // The room is the first gap of more than 40 pixels. With rows at 0–50, 50–100 and 150–200, the
    // gap after the second is 50, so the lifted one goes in at index 2. Nothing follows the last
    // row, which counts as an endless gap, so without an earlier one the lifted row comes last.
    const room = others.findIndex(({ bottom }, index) => (others[index + 1]?.top ?? Infinity) - bottom > 40);
    return others.toSpliced(room + 1, 0, ...(lifted ? [lifted] : [])).flatMap(({ title }) => title ?? []);
  });

/**
 * Gives back a function, so the element is measured when the drag is about to start and not when
 * the test names its target.
 */
const below = (element: Locator, pixels: number) => async () => {
  const { y, height } = (await element.boundingBox())!;
  return { x: 200, y: y + height + pixels };
};

test('a task dragged past the last open one takes its place, and is finished only among the finished ones', async ({
  page,
  finger,
}) => {
  // High enough that the list need not scroll.
  await page.setViewportSize({ width: 390, height: 1200 });
  /** Gives the titles as they stand after the drop, which is how they were shown before it. */
  const drag = async (title: string, findTarget: () => Promise<Point>) => {
    const from = await centreOf(row(page, title));
    // Before the finger goes down, while the rows are still at rest.
    const to = await findTarget();
    await finger.down(from);
    // Long enough for the press to lift the row; a glide that began at once would not be a drag.
    await page.waitForTimeout(600);
    await finger.glide(from, to);
    await page.waitForTimeout(200);
    // Read while the finger still holds the row. After the drop the same order has to appear, and
    // polling gives the list time to settle.
    const shown = await shownTitles(page);
    await finger.up();
    await expect.poll(() => shownTitles(page)).toEqual(shown);
    return shown;
  };
  const [first, second, third] = [
    '看窗帘布料，要遮光的',
    '空调内机位置复尺',
    '把地板尾款转给王师傅，转完截图留底',
  ];

  // The finished section is still closed, so the last title on the screen is that of the last open
  // task.
  const lastOpen = (await shownTitles(page)).at(-1)!;
  expect((await drag(first, below(row(page, lastOpen), 5))).slice(-2)).toEqual([lastOpen, first]);
  // Even below the header of another section, the task stays open and goes behind `first`. Had it
  // been finished, its title would have gone into a closed section.
  expect((await drag(second, below(header(page, '已放弃', 1), 20))).slice(-2)).toEqual([first, second]);

  // Still 3, so neither of the two drags has finished its task.
  await header(page, '已完成', 3).tap();
  const finished = (await shownTitles(page)).slice(-3);
  // Dropped on the second of the three finished tasks, it comes before all of them: the order
  // among the finished ones doesn't follow the finger.
  expect((await drag(third, () => centreOf(row(page, finished[1]!)))).slice(-4)).toEqual([
    third,
    ...finished,
  ]);
  await expect(header(page, '已完成', 4)).toBeVisible();
});

test('what a sync brings during a drag waits for the drop, which goes where it was shown', async ({
  page,
  finger,
}) => {
  const [moved, target] = ['空调内机位置复尺', '看窗帘布料，要遮光的'];
  const [from, to] = [await centreOf(row(page, moved)), await centreOf(row(page, target))];
  await finger.down(from);
  await page.waitForTimeout(600);
  await finger.glide(from, to);
  await page.evaluate(() => globalThis.receiveTask('新来的', 1));
  // Gives the new task time to show up wrongly; without the pause, the next check would pass at
  // once.
  await page.waitForTimeout(200);
  expect(await shownTitles(page)).not.toContain('新来的');
  await finger.up();
  // The new task is in now, and the moved one still stands directly before its target, although
  // the places have shifted.
  await expect.poll(async () => (await shownTitles(page)).slice(4, 7)).toEqual(['新来的', moved, target]);
});

test('20 drags land where the screen shows the gap', async ({ page, finger }) => {
  test.slow();
  await page.goto('/?count=30');
  // A fixed seed gives the same drags in each run, so a failure can be repeated. From 11 comes 11
  // × 48271 = 530981; its remainder by 500 is 481, and so the first drag starts at 180 + 481 =
  // 661. The upper limit is never reached.
  let seed = 11;
  const random = (from: number, to: number) =>
    from + ((seed = (seed * 48_271) % 2_147_483_647) % (to - from));
  let moves = 0;
  for (let drag = 0; drag < 20; drag += 1) {
    const before = await shownTitles(page);
    const from = { x: 200, y: random(180, 680) };
    const to = { x: 200, y: random(180, 680) };
    await finger.down(from);
    await page.waitForTimeout(450);
    await finger.glide(from, to, 100);
    // Rows take 140 ms to step aside.
    await page.waitForTimeout(160);
    const shown = await shownTitles(page);
    // Drags that change nothing are allowed, as two random heights may lie in the same row.
    if (shown.join() !== before.join()) moves += 1;
    await finger.up();
    await expect
      .poll(() => shownTitles(page), { message: `drag ${drag} from ${from.y} to ${to.y}` })
      .toEqual(shown);
  }
  // If no row were ever lifted, each comparison above would still hold. This makes sure that
  // enough drags really moved something.
  expect(moves).toBeGreaterThan(10);
});

test('a list held and dragged lands where the others made room, whatever a sync brings meanwhile', async ({
  page,
  finger,
}) => {
  await page.goto('/?lists');
  const rows = page.locator('[data-key]');
  const at = (title: string) => centreOf(page.getByText(title, { exact: true }));
  const places = async (...titles: string[]) => {
    // Compares the whole text of each row; a list that isn't there gives -1.
    const all = await rows.allTextContents();
    return titles.map((title) => all.indexOf(title));
  };
  await finger.dragAfterLongPress(await at('清单 1'), await at('清单 3'));
  expect(await places('清单 2', '清单 3', '清单 1', '清单 4')).toEqual([1, 2, 3, 4]);

  const from = await at('清单 4');
  await finger.down(from);
  await page.waitForTimeout(600);
  await finger.glide(from, await at('清单 0'));
  // Brings one list and takes another away. Until the drop neither may show: the new one is at -1,
  // and 清单 2 keeps its place at 1.
  await page.evaluate(() => globalThis.receiveLists('新清单', '清单 2'));
  expect(await places('新清单', '清单 2')).toEqual([-1, 1]);
  await finger.up();
  // The drop gave 4, 0, 2, 3, 1. With the new list in front and 清单 2 gone, the first four are 新清单,
  // 4, 0 and 3.
  expect(await places('新清单', '清单 4', '清单 0', '清单 3')).toEqual([0, 1, 2, 3]);

  const first = await at('新清单');
  await finger.down(first);
  await page.waitForTimeout(600);
  // The finger stays low on the screen until the list has scrolled so far that 添加 is wholly in
  // view.
  await finger.glide(first, { x: 200, y: 835 });
  await expect(page.getByText('添加')).toBeInViewport({ ratio: 1 });
  // A touch that is cancelled is no drop, so the order stays as it was.
  await finger.cancel();
  expect(await places('新清单', '清单 4')).toEqual([0, 1]);
});
