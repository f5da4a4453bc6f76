// The screen layer under a finger: sheets, layers and "back", pagers, the drawer, stacks and panes.
import type { Locator, Page } from '@playwright/test';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf, type Point } from './tools/touch.ts';

/**
 * Drives a page of sample sheets, dialogs, pagers and lists by touch and checks what is in view
 * and where it comes to rest. Each test loads the page anew and presses a named button to open its
 * sample. It then compares bounding boxes, visible text or the output element, in which the
 * samples write down their events in order. Coordinates are CSS pixels and count on a window of
 * 390 × 844. Many gestures start only after an expectation has seen the element at rest, since a
 * touch on fixed coordinates would miss one that still moves.
 */
const test = testOnPage('screen');

/**
 * Exact, because names overlap: 'Dialog' would also match 'Locked dialog'.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).tap();
/**
 * Holds one string of all events so far. toHaveText compares the whole of it, so an event too many
 * fails as surely as a missing one.
 */
const events = (page: Page) => page.locator('output');
/**
 * Needs a visible element, as boundingBox gives null for a hidden one.
 */
const top = async (element: Locator) => Math.round((await element.boundingBox())!.y);

/** A moving element has one place only once it rests. */
async function expectTop(element: Locator, expected: number): Promise<void> {
  await expect.poll(() => top(element)).toBe(expected);
}

test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

test('a sheet goes by finger between its detents, scrolls its content and goes away', async ({
  page,
  finger,
}) => {
  await press(page, 'Long sheet');
  const sheet = page.getByRole('dialog', { name: 'Long' });
  const footer = sheet.getByText('Footer');
  await expect(events(page)).toHaveText('rests:0');
  // 422 is half of the window's 844 pixels, and 84, the upper detent, is about a tenth.
  await expectTop(sheet, 422);
  await expect(footer).toBeInViewport();

  await finger.swipe({ x: 200, y: 700 }, { x: 200, y: 400 });
  await expectTop(sheet, 84);

  // The same swipe as before, but the sheet is at its upper detent now, so the content scrolls
  // instead.
  await finger.swipe({ x: 200, y: 700 }, { x: 200, y: 400 });
  await expect(sheet.getByText('Row 0', { exact: true })).not.toBeInViewport();
  // With the content scrolled, a pull down first brings the rows back and leaves the sheet at 84.
  await finger.swipe({ x: 200, y: 300 }, { x: 200, y: 700 });
  await expect(sheet.getByText('Row 0', { exact: true })).toBeInViewport();
  await expectTop(sheet, 84);

  // Starts 16 pixels below the sheet's top edge, with the content back at its first row, and pulls
  // the sheet itself out of the window.
  await finger.swipe({ x: 200, y: 100 }, { x: 200, y: 820 });
  await expect(sheet).toBeHidden();
});

test('a sheet grows with its content, and comes to the front again when the one over it has gone', async ({
  page,
}) => {
  await press(page, 'Short sheet');
  const sheet = page.getByRole('dialog', { name: 'Short' });
  // The sheet has arrived once both words are there. Its top, measured earlier, could be a point
  // on the way.
  await expect(events(page)).toHaveText('presented focused');
  const before = await top(sheet);
  // As a browser does with a field, to bring it over the keyboard.
  await sheet.getByText('Line 0').evaluate((line) => line.scrollIntoView());
  await press(page, 'Grow');
  // The sheet stands on the lower edge, so 120 pixels more content move its top up by 120.
  await expectTop(sheet, before - 120);

  await press(page, 'Another sheet');
  await expect(events(page)).toHaveText('presented focused rests:0');
  await page.keyboard.press('Escape');
  // The last word comes from the short sheet, which has the focus again without being presented a
  // second time.
  await expect(events(page)).toHaveText('presented focused rests:0 focused');

  // It was closed under the other one the last time, where nothing can take the focus.
  await page.keyboard.press('Escape');
  await press(page, 'Short sheet');
  await press(page, 'Another sheet');
  await expect(page.getByRole('dialog', { name: 'Long' })).toBeFocused();
});

test('"back" closes menu, dialog, sheet and page in the reverse order of their opening', async ({ page }) => {
  await press(page, 'Number');
  await press(page, 'Next');
  // Puts a second Home on top of Number 2 instead of going back to the first, so "back" has to
  // pass both number pages again.
  await page.evaluate(() => window.navigationRef.navigate('Home'));
  await press(page, 'Short sheet');
  await press(page, 'Dialog');
  await press(page, 'Menu over dialog');
  // Listed from the top layer down. Each "back" must close exactly one entry and leave the next
  // one in view; after six of them the first Home is left.
  const isOpen = [
    page.getByRole('menu'),
    page.getByRole('dialog', { name: 'Question' }),
    page.getByRole('dialog', { name: 'Short' }),
    page.getByRole('button', { name: 'Short sheet' }),
    page.getByText('Number 2'),
    page.getByText('Number 1'),
  ];
  for (const [index, closing] of isOpen.entries()) {
    await expect(closing).toBeInViewport();
    await page.evaluate(() => history.back());
    await expect(closing).not.toBeInViewport();
    if (isOpen[index + 1]) await expect(isOpen[index + 1]!).toBeInViewport();
  }
  await expect(page.getByRole('button', { name: 'Short sheet' })).toBeInViewport();
});

test('a dialog is dragged away, or glides back when let go too early', async ({ page, finger }) => {
  await press(page, 'Short sheet');
  await press(page, 'Dialog');
  const dialog = page.getByRole('dialog', { name: 'Question' });
  await expect(dialog).toBeInViewport({ ratio: 1 });
  const before = await top(dialog);
  // 50 pixels are too few to close the dialog, while the 280 of the next swipe are enough.
  await finger.swipe({ x: 195, y: 420 }, { x: 195, y: 470 }, 400);
  await expectTop(dialog, before);
  await finger.swipe({ x: 195, y: 420 }, { x: 195, y: 700 });
  // Asked for again before it has gone
  await page.getByRole('button', { name: 'Dialog', exact: true }).dispatchEvent('click');
  await expectTop(dialog, before);
  await finger.swipe({ x: 195, y: 420 }, { x: 195, y: 700 });
  await expect(dialog).toBeHidden();
});

test('"back" leaves a dialog open that takes none, and knows its place after a reload', async ({ page }) => {
  const back = () => page.evaluate(() => history.back());
  await press(page, 'Number');
  await press(page, 'Next');
  // The browser keeps its history entries over a reload, so the page has to find its place among
  // those made before it.
  await page.reload();
  await press(page, 'Number');
  await back();
  await press(page, 'Locked dialog');
  await back();
  // The second "back" shows that the first one hasn't used up what holds the dialog open.
  await back();
  await press(page, 'Unlock');
  await expect(page.getByRole('dialog', { name: 'Locked' })).toBeHidden();
  await expect(page.getByRole('button', { name: 'Locked dialog' })).toBeFocused();
  await press(page, 'Number');
  await expect(page.getByText('Number 1 arrived')).toBeInViewport({ ratio: 1 });
  await back();
  await expect(page.getByText('Number 1')).toBeHidden();
  // An entry that was simply loaded has no state, so the way back has ended where the test began.
  expect(await page.evaluate(() => history.state as unknown)).toBeNull();
});

test('what lies below a sheet cannot be touched, a toast lets touches through beside it', async ({
  page,
  finger,
}) => {
  await press(page, 'Toast');
  await expect(page.getByRole('status').filter({ hasText: 'Saved' })).toBeInViewport();
  const counter = page.getByRole('button', { name: 'Touched' });
  await counter.tap();
  await finger.tap({ x: 340, y: 56 });
  await expect(page.getByText('Number 1')).toBeInViewport();
  await press(page, 'Back');
  await expect(counter).toHaveText('Touched 1');

  await press(page, 'Short sheet');
  // A tap on the locator would wait until the counter can take the touch, which it can't under the
  // sheet. Its box gives the point to touch instead. The count stays at 1, and the touch closes
  // the sheet.
  const { x, y } = (await counter.boundingBox())!;
  await finger.tap({ x: x + 20, y: y + 20 });
  await expect(page.getByRole('dialog', { name: 'Short' })).toBeHidden();
  await expect(counter).toHaveText('Touched 1');
});

test('a double press opens or closes once; a press elsewhere works at once', async ({ page, finger }) => {
  // Measures the places beforehand, so that the presses can follow each other without a search in
  // between.
  const place = (name: string) => centreOf(page.getByRole('button', { name }));
  // All at once: a busy machine would stretch the time between two presses that are waited for.
  const pressBoth = (first: Point, second: Point) =>
    Promise.all([finger.down(first), finger.up(), finger.down(second), finger.up()]);

  const opener = await place('Short sheet');
  await pressBoth(opener, opener);
  await expect(events(page)).toHaveText('presented focused');
  await page.keyboard.press('Escape');

  const counter = await place('Touched');
  // First both presses fall on "Unlock" and the counter stays at 0; then the second one falls on
  // the counter and must count at once.
  for (const [other, touches] of [
    [null, 0],
    [counter, 1],
  ] as const) {
    await press(page, 'Locked dialog');
    const unlock = await place('Unlock');
    await pressBoth(unlock, other ?? unlock);
    await expect(page.getByRole('dialog', { name: 'Locked' })).toBeHidden();
    await expect(page.getByText(`Touched ${touches}`)).toBeVisible();
    // It lies below "Unlock".
    await expect(page.getByRole('dialog', { name: 'Long' })).toBeHidden();
  }

  const counted = await place('Touched');
  // Two quick presses on a button that opens or closes nothing both count: 1 + 2 = 3.
  await pressBoth(counted, counted);
  await expect(page.getByText('Touched 3')).toBeVisible();

  await press(page, 'Number');
  await expect(page.getByText('Number 1 arrived')).toBeVisible();
  await press(page, 'Next');
  await expect(page.getByText('Number 2 arrived')).toBeVisible();
  // The button has the same place on both number pages, so one measurement serves for all three
  // presses.
  const back = await place('Back');
  await finger.tap(back);
  // The user sees that page 1 is there, and is quick. Then a link to it lies under the finger.
  await page.evaluate(
    () => new Promise((shown) => requestAnimationFrame(() => requestAnimationFrame(shown))),
  );
  await pressBoth(back, back);
  // Home has no heading, so a count of 0 means that the second press has not opened a page again.
  await expect(page.getByRole('heading')).toHaveCount(0);
});

test('a pager shows the next page past the half, and the old one when the finger turns back', async ({
  page,
  finger,
}) => {
  await press(page, 'Pager');
  const week = (number: number) => page.getByRole('button', { name: `Week ${number}` });
  const text = (exact: string) => page.getByText(exact, { exact: true });
  await expect(text('Page 2')).toBeInViewport({ ratio: 1 });
  // What a finger can pull in is there before it comes.
  await expect(text('Task 0 of page 3')).toBeAttached();
  await finger.down({ x: 300, y: 200 });
  // 240 pixels to the left are more than half of the 390, so week 3 is shown while the finger is
  // still down.
  await finger.glide({ x: 300, y: 200 }, { x: 60, y: 200 });
  await expect(week(3)).toBeVisible();
  // Ends 20 pixels from where the finger first touched, so week 2 is the nearer page again before
  // the finger lifts.
  await finger.glide({ x: 60, y: 200 }, { x: 280, y: 200 });
  await expect(week(2)).toBeVisible();
  await finger.up();
  await expect(text('Page 2')).toBeInViewport({ ratio: 1 });

  // Each swipe to the right goes one page back, and page 0 is no end. Waiting for the whole task
  // in view lets one page settle before the next swipe.
  for (const number of [1, 0, -1, -2]) {
    await finger.swipe({ x: 60, y: 200 }, { x: 300, y: 200 }, 100);
    await expect(text(`Task 0 of page ${number}`)).toBeInViewport({ ratio: 1 });
  }
});

test('tabs are built when they are first shown, and then kept where they are', async ({ page, finger }) => {
  await press(page, 'Pager');
  const tabs = page.getByTestId('tabs');
  // An array has to match in number and order, so this also proves that no other tab has been
  // built.
  await expect(tabs.getByText(/Tab/)).toHaveText(['Tab a']);
  // The press jumps from the first tab to the third. 'Tab b' between them is not built on the way.
  await press(page, 'Tab index 0');
  await expect(tabs.getByText('Tab c')).toBeInViewport({ ratio: 1 });
  await expect(tabs.getByText(/Tab/)).toHaveText(['Tab a', 'Tab c']);
  await finger.swipe({ x: 60, y: 450 }, { x: 300, y: 450 });
  await expect(page.getByRole('button', { name: 'Tab index 1' })).toBeVisible();
  await expect(tabs.getByText(/Tab/)).toHaveText(['Tab a', 'Tab b', 'Tab c']);

  // One that joins before them doesn't move the one in view, not even under a finger.
  await finger.down({ x: 300, y: 450 });
  await finger.glide({ x: 300, y: 450 }, { x: 220, y: 450 });
  // Not rounded, unlike top: under a resting finger the tab must not move by even a fraction of a
  // pixel.
  const left = async () => (await tabs.getByText('Tab b').boundingBox())!.x;
  const before = await left();
  // Sent as an event because the finger is still down on the tabs, and a tap would be another
  // touch. The index goes from 1 to 2 while the tab stays in place.
  await page.getByRole('button', { name: 'Add a first tab' }).dispatchEvent('click');
  await expect(page.getByRole('button', { name: 'Tab index 2' })).toBeVisible();
  expect(await left()).toBe(before);
  await finger.up();
  await expect(tabs.getByText('Tab b')).toBeInViewport({ ratio: 1 });
  await finger.swipe({ x: 300, y: 450 }, { x: 60, y: 450 });
  await expect(page.getByRole('button', { name: 'Tab index 3' })).toBeVisible();
});

test('a finger at the edge pulls the drawer, elsewhere it turns the page', async ({ page, finger }) => {
  await press(page, 'Drawer');
  const drawer = page.getByRole('dialog', { name: 'Lists' });
  await expect(page.getByText('Day 0')).toBeInViewport({ ratio: 1 });
  // As long as the swipe below, 250 pixels. Only the start decides: x = 100 turns the page, x = 10
  // pulls the drawer.
  await finger.swipe({ x: 100, y: 400 }, { x: 350, y: 400 });
  await expect(page.getByText('Day -1')).toBeInViewport({ ratio: 1 });
  await expect(drawer).toBeHidden();

  await finger.swipe({ x: 10, y: 400 }, { x: 260, y: 400 });
  await expect(drawer.getByText('Panel open')).toBeInViewport({ ratio: 1 });
  await expect(page.getByText('Day -1')).toBeInViewport();
  await page.evaluate(() => history.back());
  await expect(drawer).toBeHidden();
});

test('a pane has a tree of its own and hands on what it cannot open', async ({ page }) => {
  await press(page, 'Pane');
  await press(page, 'Open pane');
  await press(page, 'Series');
  await expect(page.getByRole('heading', { name: 'Detail a+' })).toBeVisible();
  // The pane can't open this page itself, so it appears over the whole screen. 'Back' then returns
  // to the pane, which still has its detail open.
  await press(page, 'Full screen');
  await expect(page.getByText('Number 7 arrived')).toBeInViewport({ ratio: 1 });
  await press(page, 'Back');
  await press(page, 'Close');
  // Exact, as 'Detail a' would otherwise match 'Detail a+' as well, and 'Close' would not be
  // proved to have gone one step back.
  await expect(page.getByRole('heading', { name: 'Detail a', exact: true })).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(page.getByRole('heading')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Open pane' })).toBeInViewport();
});

test('Enter accepts Chinese input and submits only afterwards', async ({ page }) => {
  await page.getByLabel('Field').tap();
  // The keyboard functions of Playwright can't hold a composition open, so the browser's own
  // protocol is used.
  const input = await page.context().newCDPSession(page);
  await input.send('Input.imeSetComposition', { text: 'ni hao', selectionStart: 6, selectionEnd: 6 });
  // The letters are still being composed, so this Enter belongs to the input method and must not
  // submit.
  await page.keyboard.press('Enter');
  await expect(events(page)).toHaveText('');
  // Puts the finished characters in place of the composed letters, which ends the composition. The
  // next Enter is an ordinary one.
  await input.send('Input.insertText', { text: '你好' });
  await page.keyboard.press('Enter');
  await expect(events(page)).toHaveText('submitted');
});

test('a held row follows the finger over the edge of the list and lands where it is let go', async ({
  page,
  finger,
}) => {
  await press(page, 'Drag');
  const list = page.locator('.list');
  const names = () => list.locator('div').allTextContents();
  await expect(list.getByText('Item 3', { exact: true })).toBeInViewport({ ratio: 1 });
  // Rows are 50 pixels high: y = 75 is in the second, y = 175 in the fourth. 'Item 1' therefore
  // lands behind 'Item 3'.
  await finger.dragAfterLongPress({ x: 200, y: 75 }, { x: 200, y: 175 });
  expect((await names()).slice(0, 5)).toEqual(['Item 0', 'Item 2', 'Item 3', 'Item 1', 'Item 4']);

  await finger.down({ x: 200, y: 25 });
  // The floating copy shows that the long press has taken hold. Moving earlier would scroll the
  // list instead.
  await expect(page.locator('.float')).toHaveText('Item 0');
  // Holds the row 9 pixels above the window's lower edge, where the list scrolls on by itself
  // until its last row is in view.
  await finger.glide({ x: 200, y: 25 }, { x: 200, y: 835 });
  await expect(list.getByText('Item 23')).toBeInViewport({ ratio: 1 });
  await finger.up();
  expect((await names()).at(-1)).toBe('Item 0');
});

test('two fingers zoom and carry a picture', async ({ page, finger }) => {
  await press(page, 'Zoom');
  const picture = page.getByRole('img', { name: 'Picture' });
  // It is in sight before its page has come to rest.
  await expect.poll(() => picture.boundingBox()).toEqual({ x: 95, y: 116, width: 200, height: 200 });
  // The fingers go from 100 to 200 pixels apart, which doubles the picture, and their middle goes
  // down from y = 200 to 220.
  const start = [150, 250].map((x) => ({ x, y: 200 }));
  const end = [100, 300].map((x) => ({ x, y: 220 }));
  await finger.pinch(start, end);
  // Doubled about its own centre at (195, 216), the picture would begin at x = -5 and y = 16. The
  // 20 pixels that the fingers went down make it y = 36.
  expect(await picture.boundingBox()).toEqual({ x: -5, y: 36, width: 400, height: 400 });
});

test('a bar rides on the keyboard, which covers neither the field nor changes the window', async ({
  page,
}) => {
  await press(page, 'Keyboard');
  const bar = page.getByRole('button', { name: 'Done' });
  await expect(page.getByRole('heading')).toBeInViewport({ ratio: 1 });
  await expect(bar).not.toBeInViewport();
  await page.getByLabel('Low field').tap();
  // A lower window while a field has the focus is what the page sees of an open keyboard; here it
  // takes 344 pixels.
  await page.setViewportSize({ width: 390, height: 500 });
  await expect(bar).toBeInViewport({ ratio: 1 });
  const field = (await page.getByLabel('Low field').boundingBox())!;
  // Keeps the field out of the lowest 60 of the 500 pixels that are left.
  expect(field.y + field.height).toBeLessThanOrEqual(440);
  // The heading shows the size that the page goes by, which must stay that of the window without a
  // keyboard.
  await expect(page.getByRole('heading')).toHaveText('390 × 844');
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(bar).not.toBeInViewport();
});

test('a phone that is turned while the keyboard is open has the bar again when it is turned back', async ({
  page,
}) => {
  await press(page, 'Keyboard');
  await page.getByLabel('Low field').tap();
  // Upright with the keyboard, then on its side with the keyboard, then upright again. The field
  // keeps the focus throughout.
  for (const size of [
    { width: 390, height: 500 },
    { width: 844, height: 190 },
    { width: 390, height: 500 },
  ]) {
    await page.setViewportSize(size);
  }
  await expect(page.getByRole('button', { name: 'Done' })).toBeInViewport({ ratio: 1 });
  // None of the three sizes is 844 high, so the full height has to be remembered from before the
  // keyboard came.
  await expect(page.getByRole('heading')).toHaveText('390 × 844');
});

test('a window that is made lower while a field has the focus is no keyboard for ever', async ({ page }) => {
  await press(page, 'Keyboard');
  await page.getByLabel('Low field').tap();
  await page.setViewportSize({ width: 390, height: 500 });
  // Takes the focus from the field. Without a focused field the low window can't be due to a
  // keyboard, so 500 becomes its real height.
  await page.getByRole('heading').tap();
  await expect(page.getByRole('heading')).toHaveText('390 × 500');
});
