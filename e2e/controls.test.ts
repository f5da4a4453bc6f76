// The shared controls under a finger: tabs, menus beside their button, and the add button that can be dragged away.
import type { Locator, Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { delayTimers, keepBusy } from './tools/keepBusy.ts';
import { choose, fourColours } from './tools/photos.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, type Finger } from './tools/touch.ts';

const test = testOnPage('controls');

/**
 * Finds a control by the exact caption of its figure, as one caption may be part of another.
 */
const specimen = (page: Page, name: string) =>
  page.getByRole('figure').filter({ has: page.getByText(name, { exact: true }) });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/**
 * Moves the finger across the middle of the element, half the way on either side: 240 runs from
 * 120 left of it to 120 right of it. A positive number goes to the right and so brings the page
 * before.
 */
async function swipe(finger: Finger, element: Locator, by: number): Promise<void> {
  const { x, y } = await centreOf(element);
  await finger.swipe({ x: x - by / 2, y }, { x: x + by / 2, y });
}

test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

test('a tab page is built when it is first shown, by press or by finger, and stays', async ({
  page,
  finger,
}) => {
  const tabs = specimen(page, 'RLTabs, SegmentTabBar');
  await tabs.scrollIntoViewIfNeeded();
  const tab = (name: string) => tabs.getByRole('tab', { name });
  // Each built page holds this character once, so the count tells how many pages exist.
  await expect(tabs.getByText('第')).toHaveCount(1);

  await tab('已完成').tap();
  await expect(tabs.getByText('完成 ·')).toBeInViewport({ ratio: 1 });
  // Two and not three: the page in the middle was passed over on the way from 0 to 2 and isn't
  // built yet.
  await expect(tabs.getByText('第')).toHaveCount(2);
  await expect(tabs.getByRole('status')).toHaveText('0→2');

  await swipe(finger, tabs, 240);
  await expect(tab('周期任务')).toHaveAttribute('aria-selected', 'true');
  await expect(tabs.getByRole('status')).toHaveText('2→1');
  await expect(tabs.getByText('第')).toHaveCount(3);
  // Twenty pixels are too few to turn the page, so neither the tab nor the last reported change
  // may differ.
  await swipe(finger, tabs, 20);
  await expect(tab('周期任务')).toHaveAttribute('aria-selected', 'true');
  await expect(tabs.getByRole('status')).toHaveText('2→1');

  // A press counts while the pages still glide, also on the tab that they are leaving and in a busy app.
  await delayTimers(page, 500);
  // Measured before the swipe, because a lookup afterwards would use up the time in which the
  // pages glide. The swipe leaves this tab for the one before, and the press has to bring it back.
  const place = await centreOf(tab('周期任务'));
  await swipe(finger, tabs, 240);
  await finger.tap(place);
  await expect(tabs.getByText('周期 ·')).toBeInViewport({ ratio: 1 });
});

test('locked tabs turn by press alone', async ({ page, finger }) => {
  const tabs = specimen(page, 'RLTabs locked');
  await tabs.getByRole('tab', { name: '不能滑动' }).tap();
  const shown = tabs.getByText('锁定一');
  await expect(shown).toBeInViewport({ ratio: 1 });
  const { x, y } = await centreOf(shown);
  await finger.down({ x, y });
  // The finger is still down when the position is compared. After the release a page that had
  // followed the finger could have sprung back unnoticed.
  await finger.glide({ x, y }, { x: x - 100, y });
  expect(await centreOf(shown)).toEqual({ x, y });
  await finger.up();
});

for (const edge of ['start', 'end'] as const) {
  test(`a menu stays in the window at its ${edge}`, async ({ page }) => {
    for (const name of ['左侧菜单', '右侧菜单']) {
      const opener = button(page, name);
      // Brings the opener to the upper or lower edge of the window, where a menu has the least
      // room on that side.
      await opener.evaluate((element, block) => element.scrollIntoView({ block }), edge);
      await opener.tap();
      await expect(button(page, '标记完成')).toBeInViewport({ ratio: 1 });
      await expect(button(page, '删除任务')).toBeInViewport({ ratio: 1 });
      // Choosing an entry closes the menu. The next one has entries of the same names, which would
      // otherwise be found twice.
      await button(page, '删除任务').tap();
      await expect(button(page, '删除任务')).toBeHidden();
    }
  });
}

test('a long press opens a menu and is no press', async ({ page, finger }) => {
  const picture = button(page, '长按图片');
  await picture.scrollIntoViewIfNeeded();
  const at = await centreOf(picture);
  // Start and end are the same point: the finger is held and lifted without a move.
  await finger.dragAfterLongPress(at, at, 50);
  await expect(button(page, '设为封面')).toBeVisible();
  await button(page, '设为封面').tap();
  await expect(page.getByRole('status').filter({ hasText: '设为封面' })).toBeVisible();
  await expect(page.getByRole('status').filter({ hasText: '打开图片' })).toHaveCount(0);
  // A plain press has to report itself. Without this, the count of zero above could also mean that
  // the picture never reacts.
  await picture.tap();
  await expect(page.getByRole('status').filter({ hasText: '打开图片' })).toBeVisible();
});

test('a long press is one even when a busy app hears of its end at once', async ({ page, finger }) => {
  const picture = button(page, '长按图片');
  await picture.scrollIntoViewIfNeeded();
  const at = await centreOf(picture);
  // The page is held up for 900 ms from the touch on, and the finger leaves after 600. When the
  // page runs again, the release is already waiting beside the timer of the long press.
  await keepBusy(page, 'pointerdown', 900);
  // Both start together, since waiting for the touch to be answered could last until the page is
  // free again, and the release would come too late.
  await Promise.all([finger.down(at), sleep(600).then(() => finger.up())]);
  await expect(button(page, '设为封面')).toBeVisible();
});

test('the add button is pressed or dragged, rests at a side, and is still there in another window', async ({
  page,
  finger,
}) => {
  const pane = specimen(page, 'BottomDraggableBox').getByTestId('pane');
  const add = button(page, '添加任务');
  await add.scrollIntoViewIfNeeded();
  // Measured once; all places are counted from its corner. It holds only for this window size, so
  // the check in the wider window measures the pane anew.
  const frame = (await pane.boundingBox())!;
  const place = async () => {
    const { x, y } = (await add.boundingBox())!;
    return { x: Math.round(x - frame.x), y: Math.round(y - frame.y) };
  };
  // The resting place at first: the left edge of the button lies 66 pixels from the right edge of
  // the pane, so a pane 358 wide would give 292.
  const atRight = { x: Math.round(frame.width) - 66, y: 230 };
  expect(await place()).toEqual(atRight);
  const drag = async (dx: number, dy: number) => {
    const from = await centreOf(add);
    await finger.swipe(from, { x: from.x + dx, y: from.y + dy }, 300);
  };

  await add.tap();
  await expect(pane.getByText('按了1次')).toBeVisible();
  expect(await place()).toEqual(atRight);

  await drag(-220, -100);
  // Let go on the left half, the button moves on to the side by itself, which is why its place is
  // polled. In height it stays where it was dropped: 230 less 100 is 130, with some play on both
  // sides.
  await expect.poll(async () => (await place()).x).toBe(10);
  const { y } = await place();
  expect(y).toBeGreaterThan(120);
  expect(y).toBeLessThan(150);

  await page.setViewportSize({ width: 600, height: 844 });
  await expect.poll(async () => (await add.boundingBox())!.x - (await pane.boundingBox())!.x).toBeCloseTo(10);
  // Back to the first size, so that the frame measured at the start is right again.
  await page.setViewportSize({ width: 390, height: 844 });

  // Beyond the upper edge only the way up ends.
  await drag(200, -300);
  await expect.poll(async () => (await place()).x).toBe(atRight.x);
  expect((await place()).y).toBeGreaterThanOrEqual(0);
  // Nor does it go lower than at first.
  await drag(0, 280);
  expect((await place()).y).toBeLessThanOrEqual(atRight.y);
  // Still the single press from the beginning: none of the drags was taken for one.
  await expect(pane.getByText('按了1次')).toBeVisible();
});

test('a text from elsewhere shows in a field that has the focus, but not in one that is being written in', async ({
  page,
}) => {
  const note = page.getByRole('textbox', { name: '开始记录你的一周吧' });
  const receive = () => button(page, '另一台设备修改').tap();
  await note.tap();
  await receive();
  // The field has the focus but nothing was typed, so the received text may replace its content.
  // The press on the button must leave the focus here, or the typing below would go nowhere.
  await expect(note).toHaveValue('这周去看了海，还吃了螃蟹');
  await expect(note).toBeFocused();
  // Puts the cursor behind the received text, so that the typing continues it.
  await page.keyboard.press('Control+End');
  await page.keyboard.type('。明年');
  await receive();
  await page.keyboard.type('再去');
  await note.blur();
  // The text received between the two pieces of typing has changed nothing: both pieces stand one
  // after the other, also once the field is left.
  await expect(note).toHaveValue('这周去看了海，还吃了螃蟹。明年再去');
  await receive();
  await expect(note).toHaveValue('这周去看了海');
});

test('the wheel of a mouse zooms a photo under the crop frame', async ({ page }) => {
  await choose(page, button(page, '选择头像'), await fourColours());
  const photo = page.getByRole('dialog', { name: '移动和缩放' }).locator('img');
  // Rounded to whole pixels, so that the width before and after can be compared for equality.
  const width = async () => Math.round((await photo.boundingBox())!.width);
  const { x, y } = await centreOf(page.getByTestId('crop-frame'));
  const before = await width();
  // The wheel acts on what lies under the mouse, so the mouse goes over the frame first.
  await page.mouse.move(x, y);
  // Turning by -200 enlarges. The 400 afterwards would end 200 beyond the starting size, which is
  // also the smallest, and the photo has to return to it.
  await page.mouse.wheel(0, -200);
  await expect.poll(width).toBeGreaterThan(before * 1.1);
  // Further than it may go, it comes back.
  await page.mouse.wheel(0, 400);
  await expect.poll(width).toBe(before);
});
