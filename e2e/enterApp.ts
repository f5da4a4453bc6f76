// Brings a page with nothing stored to the signed-in app: consent, and an account by itself.
import type { Page } from '@playwright/test';
import { expect } from './test.ts';

export async function enterApp(page: Page, address = '/'): Promise<void> {
  await page.goto(address);
  await page.getByRole('button', { name: '同意并继续' }).tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
}
