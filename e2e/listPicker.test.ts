// The list picker: where a task may live.
import type { Page } from '@playwright/test';
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

const row = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a list with sub-lists opens to them; every row says where the task goes', async ({ page }) => {
  await enterApp(page);
  const [home, shopping, work] = await page.evaluate(() => {
    const home = window.app.addList('家里的事');
    return [home, window.app.addList('采购', home), window.app.addList('工作')];
  });
  const pick = async (name: string, request: object = {}) => {
    const target = page.evaluate((request) => window.app.pickList(request), request);
    await row(page, name).tap();
    return target;
  };

  expect(await pick('收集箱')).toEqual({ listId: null });
  expect(await pick('工作')).toEqual({ listId: work });
  // The list that is chosen is open from the start, whatever was open last time.
  const chosen = { mainCategoryId: home, subCategoryId: shopping };
  expect(await pick('未分类', chosen)).toEqual({ listId: home });
  expect(await pick('采购', chosen)).toEqual({ listId: home, subListId: shopping });

  await page.evaluate(() => void window.app.pickList({}));
  await expect(page.getByRole('heading', { name: '清单(共2个)' })).toBeVisible();
  await expect(row(page, '采购')).toBeHidden();
  await row(page, '家里的事').tap();
  await expect(row(page, '采购')).toHaveAttribute('aria-pressed', 'false');
  await page.keyboard.press('Escape');
  await expect(row(page, '家里的事')).toBeHidden();

  // Of many lists the chosen one is in sight.
  await page.evaluate(() => {
    const lists = Array.from({ length: 20 }, (_, index) => window.app.addList(`清单 ${index}`));
    void window.app.pickList({ mainCategoryId: lists.at(-1)! });
  });
  await expect(row(page, '清单 19')).toBeInViewport({ ratio: 1 });
  await page.keyboard.press('Escape');
  await expect(row(page, '清单 19')).toBeHidden();

  // A task of a shared list may only go to that list's own parts.
  await page.evaluate((id) => void window.app.pickList({ mainCategoryId: id, onlyMainCategory: true }), home);
  await expect(row(page, '未分类')).toHaveAttribute('aria-pressed', 'true');
  await expect(page.getByRole('dialog').getByRole('button')).toHaveText([/家里的事/, /未分类/, '采购']);
});
