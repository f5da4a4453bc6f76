// The diary's password: what it hides, every way around it, and the way back in for whoever has forgotten it.
import type { Page } from '@playwright/test';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { Note, NOTE_AI_STATUS } from '#core/schema/Note.ts';
import { newRecord, newStamps } from '../server/storage/newRecord.ts';
import { choosePassword, PASSWORD, turnLockOn } from './tools/diaryPassword.ts';
import { enterApp, goBack, openDevice, pageHasGone, pullDrawer, signInAs } from './tools/enterApp.ts';
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';
import type { RunningServer } from './tools/startServer.ts';
import { centreOf, Finger, pauseBetweenPresses } from './tools/touch.ts';

const test = testOnPage('app');

/**
 * The word that showsSecret looks for. It must not be part of any text of the app itself, or
 * nothing would ever count as locked.
 */
const SECRET = '谁也不许看';
/**
 * The picture carries its own data, so it can be shown without an upload or a download.
 */
const PICTURE = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"/>';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/** Of the day in front. */
const diaryCard = (page: Page) => button(page, /^日记/).and(page.locator(':not([inert] *)'));

/**
 * The address is bound as a way to sign in and is also where the code for a forgotten password
 * goes, so each test takes one of its own.
 */
function addUser({ backend }: RunningServer, email: string): string {
  const account = backend.accounts.create();
  backend.accounts.bind(account, { kind: 'email', value: email }, { email });
  return account;
}

/** Of the week of that day, and of the one before, to which the user has written something too. */
function addReviews({ backend }: RunningServer, createdBy: string, day: string): void {
  const today = dateFromDateOnly(day);
  for (const [weeksAgo, content] of ['', '下雨'].entries()) {
    // The bracket counts the days since Monday: Sunday is 0 and gives 6, Monday gives 0, Wednesday
    // gives 2. From Wednesday 12 March 2025 the first round goes back 2 days to the 10th, the
    // second 9 days to the 3rd.
    const monday = moveDays(today, -7 * weeksAgo - ((today.getDay() + 6) % 7));
    // Each text of the review holds the secret, so a single uncovered part is enough to fail the
    // test.
    const review = {
      aiStatus: NOTE_AI_STATUS.READY,
      aiMood: SECRET,
      aiSummary: { opening: SECRET, body: SECRET, closing: SECRET },
      aiHighlights: [SECRET],
    };
    const week = { startDate: monday.toISOString(), startDateString: formatDateToYMD(monday) };
    const journal = { _id: backend.newId(), title: '', content, rating: 0, ...week, ...review };
    backend.records.put('Note', newRecord(Note, { ...journal, createdBy, ...newStamps(Date.now()) }));
  }
}

/** Anywhere: drawn, hidden, or typed into a field. */
const showsSecret = (page: Page) =>
  page.evaluate((secret) => {
    // What is typed into a field changes its value but not the markup, so outerHTML alone would
    // miss it.
    const fields = [...document.querySelectorAll('textarea, input')] as HTMLInputElement[];
    return [document.documentElement.outerHTML, ...fields.map(({ value }) => value)].some((text) =>
      text.includes(secret),
    );
  }, SECRET);

const expectLocked = (page: Page) => expect.poll(() => showsSecret(page)).toBe(false);
/**
 * The counterpart to expectLocked, which would also pass on a page that had not shown the secret
 * in the first place. It is therefore used before locking.
 */
const expectOpen = (page: Page) => expect.poll(() => showsSecret(page)).toBe(true);

/**
 * Expects the password dialog to be open already and does not wait for the result: a wrong
 * password is given the same way, and the caller checks what follows.
 */
async function givePassword(page: Page, password = PASSWORD): Promise<void> {
  const dialog = page.getByRole('dialog', { name: '日记已锁定' });
  await dialog.getByRole('textbox').fill(password);
  await pauseBetweenPresses(page);
  await button(page, '确认').tap();
}

/**
 * Plays a user who goes to another app for six seconds. It moves the page's clock, so
 * page.clock.install has to come before, and the steps must keep this order: hidden, time passes,
 * visible again.
 */
async function leaveApp(page: Page): Promise<void> {
  const turn = (state: string) =>
    page.evaluate((value) => {
      // Without configurable the second call would throw, since the property could not be defined
      // again.
      Object.defineProperty(document, 'visibilityState', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  await turn('hidden');
  await page.clock.fastForward(6000);
  await turn('visible');
}

async function openList(page: Page): Promise<void> {
  await page.getByRole('tab', { name: '首页' }).tap();
  await pullDrawer(await Finger.on(page));
  await page.getByRole('dialog', { name: '侧栏' }).getByRole('button', { name: '日记' }).tap();
}

test('while the diary is locked, no word of it is in the page', async ({ page, server }) => {
  test.slow();
  // Before the app is loaded, so that its timers run on the clock that leaveApp moves.
  await page.clock.install();
  await signInAs(page, addUser(server, 'lock@example.com'), server);
  await enterApp(page);
  // The Swedish form of a date is year-month-day, for instance 2025-03-07, taken in the time zone
  // of the browser.
  const today = await page.evaluate(() => new Date().toLocaleDateString('sv'));
  await page.evaluate(
    ([day, content, picture]) => {
      window.app.addDiaries({ day: day!, content, images: [picture!] });
    },
    [today, SECRET, PICTURE],
  );
  await expectOpen(page);
  await turnLockOn(page);
  await expectLocked(page);

  // A longer time would open it without the password.
  await button(page, /^自动锁定/).tap();
  await givePassword(page, 'wrong');
  await expect(page.getByText('密码错误，请重试')).toBeVisible();
  // One step back closes the question and leaves the settings open; goBack then leaves those.
  await page.evaluate(() => history.back());
  await expect(page.getByRole('dialog')).toBeHidden();
  await goBack(page);

  await page.getByRole('tab', { name: '首页' }).tap();
  await diaryCard(page).tap();
  await expectLocked(page);
  await givePassword(page);
  const text = page.getByRole('textbox', { name: '日记正文' });
  await expect(text).toHaveValue(SECRET);
  await button(page, '编辑日记').tap();
  // Typed just before the app is left. Locking takes the text out of the page, yet after the
  // password it has to be back with these words.
  await page.keyboard.type('，也不许改');
  await leaveApp(page);
  await expect(button(page, '解锁')).toBeVisible();
  await expectLocked(page);
  await button(page, '解锁').tap();
  await givePassword(page);
  await expect(text).toHaveValue(`${SECRET}，也不许改`);
  await button(page, '图片1').tap();
  await expect(page.getByRole('dialog', { name: '图片预览' })).toBeVisible();
  await leaveApp(page);
  // The preview shows a picture of the diary, so it has to close as well and does not come back
  // with the password.
  await expect(page.getByRole('dialog', { name: '图片预览' })).toBeHidden();
  await button(page, '解锁').tap();
  await givePassword(page);
  await button(page, '返回').tap();
  await pageHasGone(page);

  await openList(page);
  await expect(button(page, new RegExp(SECRET))).toBeVisible();
  const { x, y } = await centreOf(button(page, new RegExp(SECRET)));
  await (await Finger.on(page)).swipe({ x, y }, { x: x - 150, y });
  await button(page, '删除').tap();
  await leaveApp(page);
  await expect(button(page, '解锁日记')).toBeVisible();
  await expectLocked(page);
  // The question is still open, but whoever answers it needs the password.
  await page.getByRole('dialog', { name: '删除日记' }).getByRole('button', { name: '删除' }).tap();
  // The deletion is given up at the password, so the entry must still be there: it is opened again
  // further down.
  await page.getByRole('dialog', { name: '日记已锁定' }).getByRole('button', { name: '关闭' }).tap();
  await expect(page.getByRole('dialog')).toBeHidden();

  // A fresh start has to begin locked, although the password was given shortly before.
  await page.reload();
  await expect(button(page, '解锁日记')).toBeVisible();
  await expectLocked(page);
  await page.setViewportSize({ width: 1280, height: 844 });
  await button(page, '解锁日记').tap();
  await givePassword(page);
  await button(page, new RegExp(SECRET)).tap();
  await expect(text).toHaveValue(`${SECRET}，也不许改`);
  // Also in the panel beside the tabs.
  await page.evaluate((day) => window.app.openDiary(day), today);
  // The same day is now open twice, beside the list and in the panel, and leaving the app must
  // cover both.
  await expect(text).toHaveCount(2);
  await leaveApp(page);
  await expect(button(page, '解锁')).toBeVisible();
  await expectLocked(page);
});

test('while the diary is locked a memory is covered, and no review is written of it', async ({
  page,
  server,
}) => {
  await page.clock.install();
  await signInAs(page, addUser(server, 'memory@example.com'), server);
  await enterApp(page);
  await page.evaluate((content) => {
    window.app.addDiaries({ day: '2024-03-10', content }, { day: '2024-05-20', content });
  }, SECRET);
  await turnLockOn(page);
  await goBack(page);
  await page.evaluate(() => window.app.openPage('DiaryMemoryPage'));
  await expect(page.getByRole('dialog', { name: '日记已锁定' })).toBeVisible();
  await expectLocked(page);
  // Whoever refuses the password does not stay on the covered page but is led out of it.
  await button(page, '关闭').tap();
  await pageHasGone(page);

  await openList(page);
  await button(page, '解锁日记').tap();
  await givePassword(page);
  await button(page, /点开看看那天写了什么/).tap();
  const memory = page.getByRole('article');
  await expect(memory).toBeVisible();
  // Kept for comparison: after unlocking, the same memory has to return and not another of the
  // two.
  const shown = await memory.innerText();
  await leaveApp(page);
  await expect(memory).toBeHidden();
  await expectLocked(page);
  await button(page, '解锁').tap();
  await givePassword(page);
  await expect(memory).toHaveText(shown, { useInnerText: true });

  // A review would retell it.
  await page.goto(`/NoteCreatePage/${Date.UTC(2024, 2, 6)}`);
  await button(page, '✦ 生成 AI 周记').tap();
  // The password comes before the question whether to write a review, so a locked diary can't be
  // sent off by a single tap.
  await givePassword(page);
  await expect(page.getByRole('dialog', { name: '确认生成 AI 回顾？' })).toBeVisible();
});

test('while the diary is locked a review of it is covered, wherever it stands', async ({ page, server }) => {
  test.slow();
  await page.clock.install();
  const account = addUser(server, 'review@example.com');
  // The day is asked of the browser so that the reviews fall into the week it shows. They are
  // stored before the sign-in and reach the app from the server.
  addReviews(server, account, await page.evaluate(() => new Date().toLocaleDateString('sv')));
  await signInAs(page, account, server);
  await enterApp(page);
  const week = page.getByRole('tab', { name: '周', exact: true });
  await week.tap();
  await expectOpen(page);
  await turnLockOn(page);
  await goBack(page);
  await week.tap();
  await expectLocked(page);
  // Pages that lie behind are inert, and their covers don't count. Only a cover that can be tapped
  // is meant.
  const cover = page.getByRole('img', { name: '日记已锁定' }).and(page.locator(':not([inert] *)'));
  await cover.tap();
  await givePassword(page);
  await expectOpen(page);

  await button(page, '我的周记').tap();
  const journals = page.getByRole('article');
  // Both weeks from addReviews. They are covered one by one, but a single password opens them, as
  // the check of the first shows.
  await expect(journals).toHaveCount(2);
  await leaveApp(page);
  await expectLocked(page);
  await cover.first().tap();
  await givePassword(page);
  await expect(journals.first()).toContainText(SECRET);

  await journals.first().getByRole('button').tap();
  await button(page, '更多').tap();
  await button(page, '重新观看').tap();
  const reveal = page.getByRole('dialog', { name: '本周回顾' });
  await expect(reveal).toContainText(SECRET);
  await leaveApp(page);
  await expectLocked(page);
  await button(page, /^日记已锁定/).tap();
  await givePassword(page);
  // The review has to survive the lock as an open dialog: it is closed here by its own button.
  await reveal.getByRole('button', { name: '关闭' }).tap();
  await expect(reveal).toBeHidden();

  await button(page, '分享').tap();
  await expect(page.getByRole('region', { name: '海报' })).toContainText(SECRET);
  await leaveApp(page);
  await expectLocked(page);
  await button(page, '解锁').tap();
  await givePassword(page);
  await expect(page.getByRole('region', { name: '海报' })).toContainText(SECRET);
});

test('a password holds on every device of its account and on no other, and an e-mail code sets a new one', async ({
  page,
  browser,
  server,
}) => {
  test.slow();
  const account = addUser(server, 'forgot@example.com');
  await signInAs(page, account, server);
  await enterApp(page);
  await page.evaluate((content) => window.app.addDiaries({ day: '2026-03-10', content }), SECRET);
  await turnLockOn(page);
  // Waits until the lock has reached the server, as 64 hexadecimal digits and not as the password
  // itself. Together with the uploaded entry below, this is what the second device needs to start
  // out locked.
  await expect
    .poll(() => server.backend.records.list(account, 'Preference')[0]?.diaryPassword)
    .toMatch(/^[0-9a-f]{64}$/);
  await expect.poll(() => server.backend.records.list(account, 'Diary').length).toBe(1);

  const tablet = await openDevice(browser, server, account);
  await openList(tablet);
  await button(tablet, '解锁日记').tap();
  await expectLocked(tablet);
  await pauseBetweenPresses(tablet);
  await button(tablet, '忘记密码？').tap();
  await button(tablet, '发送验证码').tap();
  await expect(tablet.getByText('验证码已发送')).toBeVisible();
  // The server keeps the codes it sent by address, so the test reads the code there and no mailbox
  // is needed.
  await tablet.getByRole('textbox', { name: '输入验证码' }).fill(server.sentCodes.get('forgot@example.com')!);
  await button(tablet, '确认').tap();
  await choosePassword(tablet, 'new1');
  await expect(tablet.getByText('密码已重置')).toBeVisible();
  await pageHasGone(tablet);
  await button(tablet, '解锁日记').tap();
  // The old password has to fail before the new one is tried; otherwise a reset that merely added
  // a password would pass.
  await givePassword(tablet, PASSWORD);
  await expect(tablet.getByText('密码错误，请重试')).toBeVisible();
  await givePassword(tablet, 'new1');
  await expect(button(tablet, new RegExp(SECRET))).toBeVisible();

  // The next account on the same device has opened nothing yet.
  await signInAs(tablet, addUser(server, 'next@example.com'), server);
  await tablet.evaluate(() => window.app.signOut());
  // The lock belongs to the account, so the next one starts without it, on a device where another
  // diary was locked.
  await expect(button(tablet, '解锁日记')).toBeHidden();
  await turnLockOn(tablet);
  await goBack(tablet);
  await openList(tablet);
  // The password given for the earlier account must not count here: this diary was locked just now
  // and stays so.
  await expect(button(tablet, '解锁日记')).toBeVisible();
});
