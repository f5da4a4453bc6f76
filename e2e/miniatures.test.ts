// Miniature screens in the colours of a theme that is being edited.
import type { Locator } from '@playwright/test';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('miniatures');

/** The colour of the add button. */
const mainColor = (part: Locator) =>
  part
    .locator('[data-miniature]')
    .first()
    .evaluate((element) => getComputedStyle(element).getPropertyValue('--main'));

test('an editor keeps what was picked until it gets another theme; a preview follows every change', async ({
  page,
}) => {
  await page.goto('/');
  const [editor, preview] = [page.getByLabel('编辑'), page.getByLabel('预览')];
  await expect(preview.locator('[data-miniature]')).toBeVisible();

  await page.evaluate(() => {
    // The pick and the new colours arrive in the same step. The preview takes #ABCDEF, while the
    // editor holds on to the #123456 that was picked.
    window.miniatures.pick('#123456');
    window.miniatures.show({ colors: { main: '#ABCDEF' }, title: '新' });
  });
  await expect.poll(() => mainColor(preview)).toBe('#ABCDEF');
  expect(await mainColor(editor)).toBe('#123456');

  await page.evaluate(() => window.miniatures.keep());
  const { colors } = await page.evaluate(() => window.miniatures.edited());
  // Only the main colour was ever named here, yet what is kept is a complete set.
  expect(Object.keys(colors)).toHaveLength(15);
  expect(colors.main).toBe('#123456');

  // This change makes the editor drop its pick and fall back to the theme's own main colour, still
  // #ABCDEF.
  await page.evaluate(() => window.miniatures.show({ isDark: true }));
  await expect.poll(() => mainColor(editor)).toBe('#ABCDEF');
});

test('screens that take turns all end in the last colour', async ({ page }) => {
  await page.goto('/#ring');
  await page.evaluate(() => {
    // Three picks without a frame between them. Screens that redraw in turn may skip the first two
    // but must not stop at them.
    for (const main of ['#123456', '#654321', '#ABCDEF']) window.miniatures.pick(main);
  });
  const colors = () =>
    page
      .locator('[data-miniature]')
      .evaluateAll((screens) =>
        screens.map((screen) => getComputedStyle(screen).getPropertyValue('--main')).slice(0, 4),
      );
  await expect.poll(colors).toEqual(['#ABCDEF', '#ABCDEF', '#ABCDEF', '#ABCDEF']);
});

const LEFT = { x: 60, y: 200 };
const RIGHT = { x: 330, y: 200 };

test('a carousel tells which screen is in the middle as soon as it is, and may be a ring', async ({
  page,
  finger,
}) => {
  const reported = () => page.evaluate(() => window.miniatures.reported);
  await page.goto('/#ring');
  await finger.swipe(LEFT, RIGHT);
  await expect.poll(reported).toEqual([0]);
  await finger.swipe(LEFT, RIGHT);
  // A stroke to the right goes back by one, and before 0 comes 3, which only a ring allows.
  await expect.poll(reported).toEqual([0, 3]);

  await page.goto('/#row');
  // Going to an address that differs only after the # doesn't load the page again, so the reports
  // of the ring would still be there.
  await page.reload();
  // The row begins at 0 and has nothing before it, so this stroke adds no report.
  await finger.swipe(LEFT, RIGHT);
  // There and back without letting go
  await finger.down(RIGHT);
  await finger.glide(RIGHT, LEFT);
  await finger.glide(LEFT, RIGHT);
  await finger.up();
  // Screen 1 was in the middle only while the finger was down, so it must have been reported
  // before the release.
  await expect.poll(reported).toEqual([1, 0]);
});

test('a late answer about an earlier theme counts for nothing', async ({ page }) => {
  await page.goto('/#answer');
  const shown = page.getByRole('status');
  await expect(shown).toBeEmpty();
  await page.evaluate(() => {
    window.miniatures.askAbout('潮汐');
    window.miniatures.answer('潮汐');
  });
  await expect(shown).toHaveText('潮汐');
  await page.evaluate(async () => {
    window.miniatures.answer('远山');
    // Time enough to draw it
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
  });
  // An unchanged text passes at once, which is why the two frames above are needed to let a wrong
  // answer show.
  await expect(shown).toHaveText('潮汐');
});
