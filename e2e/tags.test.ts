// Tags under a finger: made, changed and deleted over a new task that may take one of them.
import type { Page } from '@playwright/test';
import { enterApp } from './tools/enterApp.ts';
import { expect, test } from './test.ts';
import { centreOf } from './tools/touch.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const name = (page: Page) => page.getByRole('textbox', { name: '标签名' });

test('a tag is made, changed and deleted in the picker, which stays open meanwhile', async ({
  page,
  finger,
}) => {
  await enterApp(page);
  await page.getByTestId('create-task-fab').tap();
  await page.getByTestId('create-task-tag').tap();
  await expect(button(page, '无标签')).toHaveAttribute('aria-pressed', 'true');

  await button(page, '新建标签').tap();
  await button(page, '确定').tap();
  await expect(page.getByRole('alert')).toContainText('别忘了输入标签名');
  await name(page).fill('家人');
  await button(page, '默认方案').tap();
  await button(page, '蜜桃').tap();
  await button(page, '确定').tap();
  const row = button(page, '家人');
  await expect(name(page)).toBeHidden();

  const { x, y } = await centreOf(row);
  await finger.swipe({ x, y }, { x: x - 120, y });
  await button(page, '编辑').tap();
  await expect(name(page)).toHaveValue('家人');
  await button(page, '默认方案').tap();
  await expect(button(page, '蜜桃，已使用')).toHaveAttribute('aria-pressed', 'true');
  await page.keyboard.press('Escape');
  await expect(name(page)).toBeHidden();
  await button(page, '新建标签').tap();
  await expect(name(page)).toHaveValue('');
  await page.keyboard.press('Escape');
  await expect(name(page)).toBeHidden();

  await row.press('ArrowLeft');
  await button(page, '删除').press('Enter');
  await expect(row).toBeHidden();
  await expect(button(page, '无标签')).toBeVisible();
});
