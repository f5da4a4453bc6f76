// Sets the diary's password by finger, in the app of a user with an e-mail address.
import type { Page } from '@playwright/test';
import { expect } from '../test.ts';
import { pauseBetweenPresses } from './touch.ts';

export const PASSWORD = '1234';

/**
 * Expects the dialog to be open already, and returns once it has gone, so that the caller can go
 * on with the page beneath.
 */
export async function choosePassword(page: Page, password = PASSWORD): Promise<void> {
  await page.getByRole('textbox', { name: '请输入密码' }).fill(password);
  await page.getByRole('textbox', { name: '请再次输入密码' }).fill(password);
  await pauseBetweenPresses(page);
  // The page beneath may have a button of the same name; the last one is taken.
  await page.getByRole('button', { name: '确认', exact: true }).last().tap();
  await expect(page.getByRole('dialog', { name: '设置密码' })).toBeHidden();
}

/**
 * Needs a page on which the tabs can be reached, and ends on the privacy page with the lock on.
 */
export async function turnLockOn(page: Page): Promise<void> {
  await page.getByRole('tab', { name: '我的' }).tap();
  await page.getByRole('button', { name: '隐私与安全', exact: true }).tap();
  await page.getByRole('switch').tap();
  await choosePassword(page);
  await expect(page.getByRole('switch')).toBeChecked();
}
