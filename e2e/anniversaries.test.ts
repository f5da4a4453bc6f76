// Birthdays and other days to count down to.
import { enterApp, pullDrawer } from './tools/enterApp.ts';
import { expect, test } from './test.ts';
import { centreOf, pauseBetweenPresses } from './tools/touch.ts';

test('a birthday by the lunar calendar is made once, counted in days, renamed and deleted', async ({
  page,
  finger,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  await enterApp(page);
  await pullDrawer(finger);
  await button('纪念日').tap();
  await button('没有纪念日，快去添加吧!').tap();

  // Expects the old name in the field before it writes the new one. Without a name the label is
  // just 名称, hence the trim.
  const rename = async (from: string, to: string) => {
    await button(`名称 ${from}`.trim()).tap();
    const field = page.getByRole('textbox', { name: '节日、生日、相识的日子' });
    await expect(field).toHaveValue(from);
    await field.fill(to);
    await page.getByTestId('anniversary-name-send').tap();
  };
  // Five characters twenty times make a name of 100, and the whole button still has to fit into
  // the window.
  const long = '相识的日子'.repeat(20);
  await rename('', long);
  await expect(button(`名称 ${long}`)).toBeInViewport({ ratio: 1 });
  await rename(long, '妈妈的生日');
  await button(/^日期/).tap();
  const calendar = page.getByRole('dialog', { name: '日期' });
  await calendar.getByRole('switch', { name: '农历' }).tap();
  await calendar.locator('[aria-expanded]').tap();
  await calendar.getByRole('button', { name: '1990年' }).tap();
  await calendar.getByRole('button', { name: '3月', exact: true }).tap();
  await page.goBack();
  // The calendar is operated by solar dates even with the lunar switch on: 15 March 1990 is the
  // 19th day of the second lunar month, which the label must show afterwards.
  await calendar.getByRole('gridcell', { name: '3月15日 周四' }).tap();
  await calendar.getByRole('button', { name: '确定' }).tap();
  // A trial tap only checks that the button is there and could be pressed; it doesn't open the
  // calendar again.
  await button('日期 二月十九').tap({ trial: true });
  await button('重复 不重复').tap();
  await button('每年重复').tap();
  await button('重复 每年重复').tap({ trial: true });
  // Both clicks happen within one script call, so nothing awaited by the first can finish before
  // the second arrives.
  await button('保存').evaluate((save: HTMLElement) => {
    save.click();
    save.click();
  });
  await expect(page.getByText('创建成功')).toBeVisible();

  await page.reload();
  const rows = page.getByRole('listitem').getByRole('button');
  // The array holds one pattern and so allows exactly one row: a second birthday from the double
  // click would fail here. After the reload the row comes from what was stored.
  await expect(rows).toHaveText([/^妈妈的生日年二月十九\d+天$/]);
  await rows.tap();
  await rename('妈妈的生日', '爸爸的生日');
  await button('保存').tap();
  await expect(rows).toHaveText([/^爸爸的生日/]);

  const { x, y } = await centreOf(rows);
  // The finger goes 120 pixels to the left across the middle of the row, which uncovers the delete
  // button.
  await finger.swipe({ x: x + 60, y }, { x: x - 60, y });
  await button('删除').tap();
  // Keeps the confirmation from following the first press too quickly.
  await pauseBetweenPresses(page);
  await button('确定').tap();
  await expect(button('没有纪念日，快去添加吧!')).toBeVisible();
});
