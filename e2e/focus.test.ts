// Where the keyboard goes on when something has closed, and whether a ring shows it.
import { enterApp } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('app');

test('what a menu opened gives the focus back to the button of the menu', async ({ page }) => {
  await enterApp(page);
  // As on a slow device: what the menu opened closes before the menu has faded.
  await page.addStyleTag({ content: '[data-leaving] { --duration: 3s !important }' });
  await page.evaluate(() => window.app.openPage('TaskCategoryDetailPage'));
  const more = page.getByRole('button', { name: '更多', exact: true }).last();
  await more.press('Enter');
  await page.getByRole('button', { name: '管理清单' }).press('Enter');
  const sheet = page.getByRole('dialog', { name: '管理清单' });
  await expect(sheet).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(sheet).toBeHidden();
  await expect(more).toBeFocused();

  await page.evaluate(() => window.app.openPage('TaskDetail'));
  const moreOfTask = page.getByTestId('task-detail-more');
  await moreOfTask.press('Enter');
  await page.getByRole('button', { name: '分享', exact: true }).press('Enter');
  await expect(page.getByRole('region', { name: '海报' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(moreOfTask).toBeFocused();
});

test('what was pressed by finger gets no ring after typing, in older browsers either', async ({ page }) => {
  await page.addInitScript(() => {
    type Focus = (this: HTMLElement, options?: FocusOptions) => void;
    const focus: Focus = Reflect.get(HTMLElement.prototype, 'focus');
    // Chrome before 145 and Safari before 18.4 know no other option.
    HTMLElement.prototype.focus = function ({ preventScroll } = {}) {
      focus.call(this, { preventScroll });
    };
  });
  await enterApp(page);
  const add = page.getByTestId('create-task-fab');
  await add.tap();
  await page.getByTestId('create-task-input').press('a');
  await page.keyboard.press('Escape');
  await expect(add).toBeFocused();
  await expect(add).toHaveCSS('outline-style', 'none');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Shift+Tab');
  await expect(add).toHaveCSS('outline-style', 'solid');
});
