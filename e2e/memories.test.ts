// Older pages of the diary that come back under a night sky.
import { enterApp, goBack } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { centreOf } from './tools/touch.ts';

const test = testOnPage('app');

const LONG_PRESS = 600;

test('the diary offers an older page; a long press brings the next, and a page leads to its own entry', async ({
  page,
  finger,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const card = page.getByRole('article');
  await enterApp(page);
  await page.evaluate(() => {
    window.app.addDiaries({ day: '2024-03-07', content: '早上起了雾' });
    window.app.openPage('DiaryListPage');
  });
  // Seen first, so that the missing offer below is not just a page that hasn't been drawn yet. A
  // single entry brings no offer; the second one does.
  await expect(button(/早上起了雾/)).toBeVisible();
  await expect(button(/点开看看那天写了什么/)).toBeHidden();
  await goBack(page);
  await page.evaluate(() => {
    window.app.addDiaries({ day: '2024-05-20', content: '风筝飞起来了' });
    window.app.openPage('DiaryListPage');
  });
  await button(/点开看看那天写了什么/).tap();
  await expect(card).toBeVisible();
  const isFog = async () => (await card.innerText()).includes('雾');
  // Either page may come first, so the later checks are relative to this one. With only two pages,
  // and 雾 in one of them, each change of card must flip the answer.
  const startsWithFog = await isFog();

  const draw = button(/唤起流星/);
  const hold = async () => {
    await finger.down(await centreOf(draw));
    await page.waitForTimeout(LONG_PRESS);
    await finger.up();
  };
  await draw.tap();
  await expect(button('上一张')).toBeHidden();
  await hold();
  await expect(button('上一张')).toBeVisible();
  expect(await isFog()).toBe(!startsWithFog);
  // It comes in while its button does nothing yet.
  await expect(async () => {
    // Repeated until it works: a tap that came too early leaves the button there, and the short
    // limit below leads quickly to the next try.
    await button('上一张').tap();
    await expect(button('上一张')).toBeHidden({ timeout: 1000 });
  }).toPass();
  expect(await isFog()).toBe(startsWithFog);
  await expect(async () => {
    // The keyboard has no long press, so Enter alone draws the next page.
    await draw.press('Enter');
    await expect(button('上一张')).toBeVisible({ timeout: 2000 });
  }).toPass();
  expect(await isFog()).toBe(!startsWithFog);

  await button('编辑日记').tap();
  const text = page.getByRole('textbox', { name: '日记正文' });
  // The card shown last is the opposite of the first, hence the swapped texts.
  await expect(text).toHaveValue(startsWithFog ? '风筝飞起来了' : '早上起了雾');
  await button('✦ 查看往日回忆').tap();
  await expect(card.last()).toBeVisible();
});
