// The four quadrants under a finger: tasks are carried from one to another, and a calendar leads to other days.
import type { Page } from '@playwright/test';
import { enterApp, openDevice, pullDrawer, signInAs } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, Finger, type Point } from './tools/touch.ts';

const test = testOnPage('app');

/**
 * The order counts too: `readCards` lists the cards as they stand in the document, and a test
 * takes its second entry for II. Tasks of level 3 appear in I, those of level 2 in II.
 */
const [I, II, III, IV] = ['重要且紧急', '重要不紧急', '不重要但紧急', '不重要不紧急'] as const;

const card = (page: Page, name: string) => page.getByRole('region', { name });
const titles = (page: Page, name: string) => card(page, name).getByTestId('task-title');
/**
 * Both conditions must hold for the same element, and the label must match as a whole, or a title
 * of one character would also find longer ones that contain it.
 */
const row = (page: Page, title: string) =>
  page.getByTestId('task-row').and(page.getByLabel(title, { exact: true }));
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function openQuadrants(page: Page): Promise<void> {
  // Makes its own finger, since the page may be a second device, to which the test's `finger`
  // doesn't belong.
  await pullDrawer(await Finger.on(page));
  await button(page, '四象限').tap();
  // Waits until the card is wholly inside the window, because the tests go on to take coordinates
  // from it.
  await expect(card(page, I)).toBeInViewport({ ratio: 1 });
}

/** Tasks of today in the order of their clock times. Gives their ids. */
const addTasks = (page: Page, level: number, ...names: readonly string[]) =>
  page.evaluate(
    ([level, names]) => {
      const now = new Date();
      // `toISOString` writes the day in UTC, so the time is first shifted by the offset. At 01:30
      // on the 7th in UTC+8 the offset is -480 minutes; unshifted, the result would be the 6th.
      const day = new Date(now.getTime() - now.getTimezoneOffset() * 60_000).toISOString().slice(0, 10);
      return names.map((title, index) =>
        window.app.addTask(title, `${day} ${String(index).padStart(2, '0')}:30`, { level }),
      );
    },
    [level, names] as const,
  );

test('a task made in one quadrant and carried to another has its priority, on every device', async ({
  page,
  finger,
  browser,
  server,
}) => {
  const account = server.backend.accounts.create();
  await signInAs(page, account, server);
  await enterApp(page);
  await openQuadrants(page);
  await button(page, `${IV} 添加任务`).tap();
  await expect(page.getByTestId('create-task-input')).toBeFocused();
  await page.keyboard.type('买牛奶');
  await page.keyboard.press('Enter');
  await page.evaluate(() => history.back());
  await expect(titles(page, IV)).toHaveText('买牛奶');
  // Held at its end, so that its middle is beside the window when the finger is on the card.
  const held = (await row(page, '买牛奶').boundingBox())!;
  const { x, y } = (await card(page, I).boundingBox())!;
  // With a row 180 wide the finger holds it 82 to the right of its middle. On a card that starts
  // at x = 10 the finger ends at 22, and the middle of the row at -60.
  await finger.dragAfterLongPress({ x: held.x + held.width - 8, y: held.y + 10 }, { x: x + 12, y: y + 60 });
  await expect(titles(page, I)).toHaveText('买牛奶');

  const tablet = await openDevice(browser, server, account);
  await openQuadrants(tablet);
  // The change may not have reached the server when the tablet first asks. Each round therefore
  // resets the tablet's data anew, and the short timeout inside ends a vain round soon.
  await expect(async () => {
    await tablet.evaluate(() => window.app.resetData());
    await expect(titles(tablet, I)).toHaveText('买牛奶', { timeout: 1000 });
  }).toPass();
});

interface ShownCard {
  name: string;
  isHovered: boolean;
  lifted?: string;
  /** From top to bottom. A lifted task stands where the others have left room. */
  titles: string[];
}

/**
 * A snapshot of what the screen shows, taken in one go so that the cards belong to the same
 * moment. It doesn't wait; callers let the rows come to rest or poll.
 */
const readCards = (page: Page): Promise<ShownCard[]> =>
  page.getByRole('region').evaluateAll((cards) =>
    cards.map((card) => {
      const rows = [...card.querySelectorAll<HTMLElement>('[data-key]')].map((element) => ({
        title: element.querySelector('[data-testid=task-title]')!.textContent,
        isLifted: element.dataset.lifted === 'true',
        top: element.getBoundingClientRect().top,
        height: element.offsetHeight,
      }));
      const lifted = rows.find(({ isLifted }) => isLifted);
      // Sorted by where the rows are drawn, since their order in the document needn't be the one
      // seen during a drag. The lifted row follows the finger, so its own position says nothing
      // about its place in the list.
      const others = rows.filter((row) => row !== lifted).sort((a, b) => a.top - b.top);
      // The rows' common parent marks the top of the list. A card without rows gives 0, which then
      // isn't compared with anything.
      const start = card.querySelector('[data-key]')?.parentElement!.getBoundingClientRect().top ?? 0;
      // Finds the first row that has moved down to leave a gap. Unmoved, the row at `index` starts
      // at index * height, and below a gap one height lower; the border lies halfway. With rows of
      // 40 at 0, 40 and 120, the third is beyond 100, so the gap is at 2. This relies on rows of
      // equal height.
      const room = others.findIndex(({ top, height }, index) => top - start > (index + 0.5) * height);
      // When no row has moved down, the gap is after the last one, and the lifted task goes to the
      // end.
      if (lifted) others.splice(room < 0 ? others.length : room, 0, lifted);
      // The mere presence of the attribute counts, whatever its value, unlike `data-lifted`, which
      // has to be "true".
      const isHovered = 'hovered' in (card as HTMLElement).dataset;
      return {
        name: card.ariaLabel!,
        isHovered,
        lifted: lifted?.title,
        titles: others.map(({ title }) => title),
      };
    }),
  );

/** Holds a task and carries it to a place; the finger stays down, and the rows have made room. */
async function carry(page: Page, finger: Finger, from: Point, to: Point): Promise<void> {
  await finger.down(from);
  // The finger has to rest before it moves, so that the touch is taken for a long press and the
  // movement for a drag.
  await page.waitForTimeout(600);
  await finger.glide(from, to, 200);
  await page.waitForTimeout(200);
}

test('a task takes another place in its quadrant, also when it is let go between the cards; the system can take it away', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  await openQuadrants(page);
  await addTasks(page, 3, '一', '二', '三');
  const ids = await addTasks(page, 2, '四', '五');
  await expect(titles(page, I)).toHaveText(['一', '二', '三']);

  await finger.dragAfterLongPress(await centreOf(row(page, '一')), await centreOf(row(page, '二')));
  await expect(titles(page, I)).toHaveText(['二', '一', '三']);

  // The dragged row's middle counts, not the finger.
  const { x, width, y } = (await card(page, I).boundingBox())!;
  await finger.dragAfterLongPress(await centreOf(row(page, '三')), { x: x + width + 8, y: y + 40 });
  await expect(titles(page, I)).toHaveText(['三', '二', '一']);

  await carry(page, finger, await centreOf(row(page, '三')), await centreOf(card(page, IV)));
  await finger.cancel();
  await expect(titles(page, I)).toHaveText(['三', '二', '一']);
  await expect(titles(page, IV)).toHaveCount(0);

  // A sync changes both lists during the drag: what is shown waits for the drop.
  await carry(page, finger, await centreOf(row(page, '三')), await centreOf(row(page, '二')));
  await addTasks(page, 3, '新');
  // This is the task "四". With that status it leaves its list, but II must go on showing it until
  // the drop.
  await page.evaluate((id) => window.app.receive(id!, { docStatus: 99 }), ids[0]);
  expect((await readCards(page))[1]!.titles).toEqual(['四', '五']);
  await finger.up();
  // The drop counts from the order seen during the drag: "三" goes below "二", which gives 二, 三, 一.
  // The task that arrived meanwhile then joins at the front.
  await expect(titles(page, I)).toHaveText(['新', '二', '三', '一']);
  await expect(titles(page, II)).toHaveText(['五']);

  // The task itself is gone.
  await carry(page, finger, await centreOf(row(page, '五')), await centreOf(card(page, III)));
  // Now the task under the finger is the one that goes. The drop must neither bring it back nor
  // end in an error message.
  await page.evaluate((id) => window.app.receive(id!, { docStatus: 99 }), ids[1]);
  await finger.up();
  await expect(titles(page, II)).toHaveCount(0);
  await expect(titles(page, III)).toHaveCount(0);
  await expect(page.getByRole('alert')).toBeHidden();

  // Completes the task. It can't be carried off after that, and it stands behind the unfinished
  // ones, so 新, 二, 三, 一 becomes 新, 三, 一, 二.
  await button(page, '二未完成').tap();
  await finger.dragAfterLongPress(await centreOf(row(page, '二')), await centreOf(card(page, IV)));
  await expect(page.getByRole('alert')).toContainText('任务已完成，不能修改顺序');
  await expect(titles(page, I)).toHaveText(['新', '三', '一', '二']);
});

test('20 drags land where the screen shows the gap', async ({ page, finger }) => {
  test.slow();
  await enterApp(page);
  await openQuadrants(page);
  for (const level of [3, 2, 1, 0]) {
    // Titles such as "3.11" occur once among all cards. The comparison below needs that, as it
    // knows tasks by their titles alone.
    await addTasks(page, level, ...Array.from({ length: 12 }, (_, index) => `${level}.${index}`));
  }
  // A list that nobody has scrolled draws what is in sight; here all rows are compared.
  await page
    .getByRole('region')
    .evaluateAll((cards) =>
      cards.forEach((card) => card.querySelector('.scroller')!.dispatchEvent(new Event('scroll'))),
    );
  await expect(page.getByTestId('task-title')).toHaveCount(48);
  let seed = 11;
  // A fixed seed gives the same drags in each run. The first step makes 11 * 48,271 = 530,981; its
  // remainder by 330 is 11, so `random(30, 360)` gives 41. The upper end is excluded, and the
  // products stay small enough to be exact numbers.
  const random = (from: number, to: number) =>
    from + ((seed = (seed * 48_271) % 2_147_483_647) % (to - from));
  let moves = 0;
  for (let drag = 0; drag < 20; drag += 1) {
    const before = await readCards(page);
    const from = { x: random(30, 360), y: random(110, 700) };
    const to = { x: random(30, 360), y: random(110, 700) };
    await carry(page, finger, from, to);
    const shown = await readCards(page);
    await finger.up();
    // Undefined when the finger came down where there is no row. Then nothing is carried, and the
    // cards have to stay as shown.
    const lifted = shown.find((card) => card.lifted)?.lifted;
    const target = shown.find((card) => card.isHovered && !card.lifted)?.name;
    // In another quadrant the task stands where its date belongs.
    const isCarriedOff = lifted !== undefined && target !== undefined;
    // A task that goes to another quadrant is left out on both sides of the comparison, because
    // the gap doesn't tell its place there. That it has arrived is checked in `read`.
    const expected = shown.map((card) => card.titles.filter((title) => !isCarriedOff || title !== lifted));
    const read = async () => {
      const cards = await readCards(page);
      if (isCarriedOff) expect(cards.find(({ name }) => name === target)!.titles).toContain(lifted);
      return cards.map((card) => card.titles.filter((title) => !isCarriedOff || title !== lifted));
    };
    await expect
      .poll(read, { message: `drag ${drag} from ${from.x}, ${from.y} to ${to.x}, ${to.y}` })
      .toEqual(expected);
    // Counts the drags that changed something. If the presses missed the rows, the comparisons
    // above would hold without proving anything; hence the minimum below.
    if (JSON.stringify(await readCards(page)) !== JSON.stringify(before)) moves += 1;
  }
  expect(moves).toBeGreaterThan(10);
});

test('the week above the quadrants and the calendar lead to other days; the way of showing them is kept', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  await openQuadrants(page);
  await button(page, '更多').tap();
  await button(page, '日历').tap();
  const title = page.getByRole('heading', { name: /^\d{4}-\d\d$/ });
  const chosen = () => page.locator('[data-day][aria-selected=true]').last().getAttribute('data-day');
  const today = (await chosen())!;
  const monday = new Date(`${today}T00:00Z`);
  // Finds the Monday of next week. `getUTCDay` starts with Sunday as 0, so (day + 6) % 7 counts
  // the days since Monday: for Friday the 7th that is 4, and 7 + 7 - 4 gives the 10th. Days beyond
  // the end of a month run on into the next, and UTC keeps the time zone out of it.
  monday.setUTCDate(monday.getUTCDate() + 7 - ((monday.getUTCDay() + 6) % 7));

  // A finger that goes back has chosen nothing.
  await finger.down({ x: 350, y: 100 });
  await finger.glide({ x: 350, y: 100 }, { x: 50, y: 100 });
  await finger.glide({ x: 50, y: 100 }, { x: 340, y: 100 }, 500);
  await finger.up();
  // A poll would succeed at once, as today is still chosen. The pause gives a wrong change of week
  // the time to show.
  await page.waitForTimeout(700);
  expect(await chosen()).toBe(today);
  await finger.swipe({ x: 300, y: 100 }, { x: 80, y: 100 });
  await expect.poll(chosen).toBe(monday.toISOString().slice(0, 10));
  // Going back must choose today again, not the Monday of this week.
  await finger.swipe({ x: 80, y: 100 }, { x: 300, y: 100 });
  await expect.poll(chosen).toBe(today);

  // The 20th serves as the mark of a calendar at rest because each month has one. A trial tap
  // waits until the day could be tapped, but doesn't tap it.
  const openCalendar = async () => {
    await title.getByRole('button').tap();
    // Until it rests, the finger would miss it.
    await page
      .locator(`[data-day="${today.slice(0, 7)}-20"]`)
      .last()
      .tap({ trial: true });
  };
  await openCalendar();
  await finger.swipe({ x: 300, y: 300 }, { x: 80, y: 300 });
  await expect(title).not.toContainText(today.slice(0, 7));
  await button(page, '今').tap();
  await expect(title).toContainText(today.slice(0, 7));
  await finger.swipe({ x: 300, y: 300 }, { x: 80, y: 300 });
  await expect(title).not.toContainText(today.slice(0, 7));
  // Keeps the year and month, seven characters, of the month that the swipe led to; the same swipe
  // has to lead there again further down.
  const month = (await title.innerText()).slice(0, 7);
  // Leaving the calendar without choosing a day must bring the heading back to the month of today.
  await page.evaluate(() => history.back());
  await expect(button(page, '关闭日历')).toBeHidden();
  await expect(title).toContainText(today.slice(0, 7));

  await openCalendar();
  await finger.swipe({ x: 300, y: 300 }, { x: 80, y: 300 });
  await expect(title).toContainText(month);
  await page.locator(`[data-day="${month}-15"]`).last().tap();
  await expect(button(page, '关闭日历')).toBeHidden();
  expect(await chosen()).toBe(`${month}-15`);
  // The new task belongs to the chosen 15th, not to today. That is why III is empty again after
  // the reload, which returns to today.
  await button(page, `${III} 添加任务`).tap();
  await expect(page.getByTestId('create-task-input')).toBeFocused();
  await page.keyboard.type('买牛奶');
  await page.keyboard.press('Enter');
  await expect(titles(page, III)).toHaveText('买牛奶');
  await page.evaluate(() => history.back());
  // The quadrants aren't opened again after this: the app has to show them by itself.
  await page.reload();
  await expect(title).toContainText(today.slice(0, 7));
  await expect(titles(page, III)).toHaveCount(0);
});
