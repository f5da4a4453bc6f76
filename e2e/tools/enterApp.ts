// The ways into the app: as a visitor, and with an account.
import type { Browser, BrowserContextOptions, Page } from '@playwright/test';
import { startSession } from '../../server/accounts/TokenStore.ts';
import { expect } from '../test.ts';
import type { RunningServer } from './startServer.ts';
import { Finger, pauseBetweenPresses } from './touch.ts';

/** From a page with nothing stored: consent, and an account by itself. */
export async function enterApp(page: Page, address = '/'): Promise<void> {
  await page.goto(address);
  await page.getByRole('button', { name: '同意并继续' }).tap();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await pauseBetweenPresses(page);
}

/** To the page below, until the one above has gone. */
export async function goBack(page: Page): Promise<void> {
  await page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        addEventListener('popstate', () => setTimeout(resolve), { once: true });
        history.back();
      }),
  );
  await pageHasGone(page);
}

export const pageHasGone = (page: Page) => expect(page.locator('[data-phase=leaving]')).toHaveCount(0);

/** The home drawer, from the left edge of a phone. */
export const pullDrawer = (finger: Finger) => finger.swipe({ x: 8, y: 400 }, { x: 260, y: 410 });

/** The list of all tasks that are in no list, from another page of the home tab. */
export async function openInbox(page: Page): Promise<void> {
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await pullDrawer(await Finger.on(page));
  await page.getByTestId('drawer-collection').tap();
}

/** One of the user's lists. The app may only just be starting. */
export async function openList(page: Page, title: string): Promise<void> {
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await pullDrawer(await Finger.on(page));
  await page.getByRole('dialog', { name: '侧栏' }).getByRole('button', { name: title, exact: true }).tap();
  await expect(page.getByRole('heading', { name: title, exact: true })).toBeVisible();
}

/** Signs a visitor in with a code that goes to an e-mail address; one that is new gets an account. */
export async function signInByEmail(page: Page, server: RunningServer, address: string): Promise<void> {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await pullDrawer(await Finger.on(page));
  await button('游客').tap();
  await button('邮箱登录').tap();
  await page.getByRole('textbox', { name: '请输入邮箱地址' }).fill(address);
  await button('获取验证码').tap();
  // The pause until the next code begins when this one has been sent.
  await expect(button('获取验证码')).toBeHidden();
  await page.getByRole('textbox', { name: '请输入验证码' }).fill(server.sentCodes.get(address)!);
  await page.getByRole('checkbox').tap();
  await button('邮箱登录').last().tap();
  await expect(page.getByText('登录成功!')).toBeVisible();
}

/** Before the app is entered: the device gets this account in place of a new one. */
export async function signInAs(page: Page, account: string, { backend }: RunningServer): Promise<void> {
  const data = startSession(backend, account, Date.now());
  await page.route('**/registerVisitor', (route) => route.fulfill({ json: { statusCode: '10000', data } }));
}

/** One more device of an account, in the app. */
export async function openDevice(
  browser: Browser,
  server: RunningServer,
  account: string,
  options?: BrowserContextOptions,
): Promise<Page> {
  const page = await browser.newPage(options);
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  return page;
}
