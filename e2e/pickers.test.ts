// Choosing by finger and by key: days, colours, numbers and times.
import type { Locator, Page } from '@playwright/test';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf } from './tools/touch.ts';

/**
 * Drives the pickers on the "controls" page as a user would, by touch, keys and mouse wheel, and
 * checks what they show. Each test finds its picker by the name on its figure and starts from a
 * freshly loaded page. The expected values rest on the specimens' starting values, such as March
 * 2026 or row 1, so a change there changes the sums here.
 */
const test = testOnPage('controls');

/**
 * The exact match matters: "MonthPicker" would otherwise also find the figure named "MonthPicker
 * isDisabled".
 */
const specimen = (page: Page, name: string) =>
  page.getByRole('figure').filter({ has: page.getByText(name, { exact: true }) });
/** On the month in view: its neighbours have days of the same name. */
const day = (calendar: Locator, text: string) =>
  calendar.locator(`:not([inert]) > [role="grid"] [data-day="${text}"]`);

test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

test('months turn by finger and by quick presses, and a day at the edge turns nothing', async ({
  page,
  finger,
}) => {
  const calendar = specimen(page, 'MonthPicker');
  const month = calendar.getByText(/^\d{4}-\d\d$/);
  await calendar.scrollIntoViewIfNeeded();
  await expect(month).toHaveText('2026-03');
  // Measured once for all ten presses, so the button has to stay in place while the months turn.
  const next = await centreOf(calendar.getByRole('button', { name: '下个月' }));
  // Nine presses from 2026-03 reach 2026-12 and the tenth 2027-01, so a press lost during a turn
  // would show.
  for (let press = 0; press < 10; press += 1) {
    await finger.tap(next);
  }
  await expect(month).toHaveText('2027-01');

  const { x, y } = await centreOf(calendar);
  await finger.down({ x: x + 150, y });
  // The finger stays down from here to `up()`. The first 150 pixels leave the month as it is; 90
  // more turn it before the finger is lifted.
  await finger.glide({ x: x + 150, y }, { x, y });
  await expect(month).toHaveText('2027-01');
  await finger.glide({ x, y }, { x: x - 90, y });
  await expect(month).toHaveText('2027-02');
  await finger.up();

  // Back to January, whose grid also shows the last day of December. Choosing that day selects it
  // without leaving January.
  await calendar.getByRole('button', { name: '上个月' }).tap();
  await expect(month).toHaveText('2027-01');
  await day(calendar, '2026-12-31').tap();
  await expect(day(calendar, '2026-12-31')).toHaveAttribute('aria-selected', 'true');
  await expect(month).toHaveText('2027-01');
});

test('the arrow keys lead from day to day and on into the next month', async ({ page }) => {
  const calendar = specimen(page, 'MonthPicker isDisabled');
  await calendar.getByRole('button', { name: '下个月' }).focus();
  await page.keyboard.press('Tab');
  await expect(day(calendar, '2026-03-14')).toBeFocused();
  await expect(day(calendar, '2026-03-14')).toHaveAccessibleName(/^3月14日 周六$/);
  // The focus moves to the 13th, but Enter does not choose it, so the 14th stays selected.
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('Enter');
  await expect(day(calendar, '2026-03-14')).toHaveAttribute('aria-selected', 'true');
  // Counted from the 13th: three weeks down is 3 April, one day to the right is the 4th.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowRight']) {
    await page.keyboard.press(key);
  }
  await expect(calendar.getByText('2026-04')).toBeVisible();
  await expect(day(calendar, '2026-04-04')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(day(calendar, '2026-04-04')).toHaveAttribute('aria-selected', 'true');
});

test('a colour follows the finger from its first touch on, and the keys', async ({ page, finger }) => {
  const picker = specimen(page, 'ZColorPicker');
  const text = picker.getByRole('button');
  const slider = (name: string) => picker.getByRole('slider', { name });
  await picker.scrollIntoViewIfNeeded();
  // The box of the hue slider serves for both directions: across it runs the hue, up it the
  // saturation. Its middle is therefore 180 degrees and 50%.
  const panel = (await slider('色相').boundingBox())!;
  const middle = { x: panel.x + panel.width / 2, y: panel.y + panel.height / 2 };

  await finger.tap(middle);
  await expect(slider('色相')).toHaveAttribute('aria-valuetext', '180度');
  await expect(slider('饱和度')).toHaveAttribute('aria-valuetext', '50%');
  // Ends 50 pixels above the panel, where the saturation stops at 100%.
  await finger.swipe(middle, { x: middle.x, y: panel.y - 50 });
  await expect(slider('饱和度')).toHaveAttribute('aria-valuetext', '100%');
  await slider('亮度').focus();
  // Full brightness with hue 180 and full saturation makes #00FFFF.
  await page.keyboard.press('End');
  await expect(text).toHaveText('#00FFFF');
  await slider('不透明度').focus();
  // An opacity of zero adds the digits 00 to the colour.
  await page.keyboard.press('Home');
  await expect(text).toHaveText('#00FFFF00');
});

test('a wheel runs on after a fling, rests on a row, and tells so once', async ({ page, finger }) => {
  const figure = specimen(page, 'WheelList');
  const wheel = figure.getByRole('spinbutton', { name: '天数' });
  const rests = figure.getByRole('status');
  await wheel.scrollIntoViewIfNeeded();
  const middle = await centreOf(wheel);
  const at = (dy: number) => ({ x: middle.x, y: middle.y + dy });

  // The first row gives way to nothing around the wheel.
  await finger.swipe(middle, at(200));
  await expect(rests).toHaveText('1');
  // A touch 40 pixels below the middle picks the next row.
  await finger.tap(at(40));
  await expect(rests).toHaveText('1 2');

  // The finger covers 240 pixels, six rows of 40, which leads from 2 to 8 at the least. Where the
  // fling ends is not fixed, so the row is read from the wheel.
  await finger.swipe(middle, at(-240), 100);
  await expect(rests).toHaveText(/^1 2 \d+$/);
  const row = Number(await wheel.getAttribute('aria-valuetext'));
  expect(row).toBeGreaterThan(7);
  // The exact text shows that rows passed on the way were not told.
  await expect(rests).toHaveText(`1 2 ${row}`);

  await wheel.focus();
  // Home goes to 1, PageUp to 11, then 12, 13 and back to 12. Just the last of these is told.
  for (const key of ['Home', 'PageUp', 'ArrowUp', 'ArrowUp', 'ArrowDown']) {
    await page.keyboard.press(key);
  }
  await expect(rests).toHaveText(`1 2 ${row} 12`);
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.wheel(0, 100);
  await expect(rests).toHaveText(`1 2 ${row} 12 13`);
});

test('a clock time is what its wheels run to, and "back" changes nothing', async ({ page, finger }) => {
  const opener = specimen(page, 'TimeModal').getByRole('button').first();
  const wheel = (name: string) => page.getByRole('spinbutton', { name, exact: true });
  await opener.tap();
  await expect(wheel('时')).toHaveAttribute('aria-valuetext', '10');
  const hours = await centreOf(wheel('时'));
  // One row up, from 10 to 9. The confirming tap follows without waiting for the wheel to rest,
  // and 09:30 is still expected.
  await finger.tap({ x: hours.x, y: hours.y - 40 });
  await page.getByRole('dialog', { name: '时间' }).getByRole('button', { name: '确定' }).tap();
  await expect(opener).toHaveText('2026-03-14 09:30');

  await opener.tap();
  // Moves the minutes away from 30, so that keeping them after Escape would be seen in the
  // opener's text.
  await wheel('分').press('End');
  await page.keyboard.press('Escape');
  await expect(wheel('分')).toBeHidden();
  await expect(opener).toHaveText('2026-03-14 09:30');
});
