// The AI review of a week, written by a stand-in: what the user sees of it, whatever happens meanwhile.
import type { Page } from '@playwright/test';
import { dateFromDateOnly, formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { type AskAi, connectAiService } from '../server/review/connectAiService.ts';
import { newRecord } from '../server/storage/newRecord.ts';
import { type AiStandIn, startAiStandIn } from '../server/testing/startAiStandIn.ts';
import { enterApp, signInAs } from './tools/enterApp.ts';
import { expect } from './test.ts';
import type { RunningServer } from './tools/startServer.ts';
import { testOnPage } from './tools/testOnPage.ts';
import { pauseBetweenPresses } from './tools/touch.ts';

let standIn: AiStandIn;
/**
 * Looks up standIn.service at each call, because testOnPage takes this function before beforeAll
 * has assigned standIn.
 */
const askAi: AskAi = (...question) => connectAiService(standIn.service)(...question);
const test = testOnPage('sync', { askAi });
test.beforeAll(async () => {
  standIn = await startAiStandIn();
});
// Tests below end with their delay, status or text still set, so each one begins with a call
// without options.
test.beforeEach(() => standIn.behave());
test.afterAll(() => standIn.stop());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const card = (page: Page) => page.getByRole('region', { name: 'AI 周记' });
const reveal = (page: Page) => page.getByRole('dialog', { name: '本周回顾' });
const thoughts = (page: Page) => page.getByPlaceholder('开始记录你的一周吧');
const synchronise = (page: Page) => page.evaluate(() => window.sync.run());

/** "YYYY-MM-DD" of the week before last, which is over in every time zone. */
const MONDAY = formatDateToYMD(moveDays(new Date(), -14 - ((new Date().getDay() + 6) % 7)));
/**
 * MONDAY goes back 14 days plus the days since the last Monday: on a Wednesday (3 + 6) % 7 = 2, so
 * 16 days. dayAfter(0) is that Monday, dayAfter(2) its Wednesday.
 */
const dayAfter = (days: number) => formatDateToYMD(moveDays(dateFromDateOnly(MONDAY), days));

/** Something to drink every day of that week but one. */
function addDailySeries({ backend }: RunningServer, createdBy: string): void {
  const { records } = backend;
  // Both ids are made first because the two records point at each other: the task names its rule,
  // and the rule names its task.
  const [rule, master] = [backend.newId(), backend.newId()];
  // Noon in UTC is still the same Monday in New York and in Shanghai, the two zones of the first
  // test.
  const time = new Date(`${MONDAY}T12:00Z`).toISOString();
  const stamps = { createdBy, createdAt: time, updatedAt: time, docStatus: 0 };
  const days = { time, isWhole: true, dateOnly: MONDAY };
  const repeating = { title: '喝水', level: 0, repeat: 1, recurringTaskId: rule };
  records.put('TaskV1', newRecord(Task, { _id: master, ...repeating, ...days, status: 9, ...stamps }));
  records.put(
    'RecurringTaskV1',
    newRecord(RecurringTask, { _id: rule, task: master, repeat: 1, startDate: time, version: 2, ...stamps }),
  );
  // Takes the Wednesday out of the series. Seven days less this one are the 6 tasks that generate
  // and the first test look for.
  const deleted = { date: time, dateOnly: dayAfter(2), generatedDateOnly: dayAfter(2), type: 'delete' };
  records.put(
    'RecurringTaskDateRecord',
    newRecord(RecurringTaskDateRecord, {
      _id: backend.newId(),
      recurringTaskId: rule,
      task: master,
      ...deleted,
      ...stamps,
    }),
  );
}

function addAccount(server: RunningServer): string {
  const account = server.backend.accounts.create();
  addDailySeries(server, account);
  return account;
}

async function openJournal(page: Page, server: RunningServer, account: string): Promise<void> {
  await signInAs(page, account, server);
  await enterApp(page, server.url);
  // The series exists only on the server so far. The device needs it before the journal page
  // counts the week's tasks.
  await synchronise(page);
  await page.goto(`${server.url}/NoteCreatePage/${new Date(`${MONDAY}T12:00Z`).getTime()}`);
  await expect(card(page)).toBeVisible();
}

/**
 * Works only for an account with the series of addAccount, as the text it waits for names 6 tasks
 * and no diary entry.
 */
async function generate(page: Page): Promise<void> {
  await button(page, '✦ 生成 AI 周记').tap();
  await expect(page.getByText('AI 将基于本周的 6 个任务、0 篇日记为你生成回顾。')).toBeVisible();
  await button(page, '确认生成').tap();
}

/**
 * The answer is looked up inside the dialog because it can have the same name as the menu item, as
 * with '重新生成'. The pause keeps the two taps from passing for one double press.
 */
async function choose(page: Page, item: string, answer: string): Promise<void> {
  await button(page, '更多').tap();
  await button(page, item).tap();
  await pauseBetweenPresses(page);
  await page.getByRole('dialog').getByRole('button', { name: answer, exact: true }).tap();
}

/**
 * Reads the server's storage, not the page. It is undefined while the account has no note.
 */
const journalOf = ({ backend }: RunningServer, account: string) => backend.records.list(account, 'Note')[0];

test('what is written while the review is made reaches both devices with it', async ({ browser, server }) => {
  test.slow();
  const account = addAccount(server);
  // Days and numbers are those of the device that asks.
  const phone = await (await browser.newContext({ timezoneId: 'America/New_York' })).newPage();
  await openJournal(phone, server, account);
  // Three seconds leave time to close the dialog and write before the answer comes.
  standIn.behave({ delay: 3000 });
  await generate(phone);
  await expect(reveal(phone)).toContainText('AI 正在撰写回顾');
  await button(phone, '关闭').tap();
  await thoughts(phone).fill('水喝够了');
  await expect(card(phone)).toContainText('这是它写的第');
  await expect(card(phone)).toContainText('你的本周回顾已就绪，点击回放');
  await expect(thoughts(phone)).toHaveValue('水喝够了');

  const tablet = await (await browser.newContext({ timezoneId: 'Asia/Shanghai' })).newPage();
  await openJournal(tablet, server, account);
  await expect(thoughts(tablet)).toHaveValue('水喝够了');
  // Reads as 0 done, 6 not done, 0 diary entries, and has to be the same in both time zones.
  for (const device of [phone, tablet]) await expect(card(device)).toContainText('0完成任务6未完成0篇日记');
});

test('a week has three reviews; the one before comes back, and the last one is shared', async ({
  page,
  server,
}) => {
  test.slow();
  const account = addAccount(server);
  await openJournal(page, server, account);
  const text = card(page).getByText('这是它写的第');
  // Waits for the review in the dialog and closes it, then returns the text on the card, so that
  // two versions can be compared.
  const watch = async () => {
    await expect(reveal(page)).toContainText('这是它写的第');
    await button(page, '关闭').tap();
    await expect(reveal(page)).toBeHidden();
    return text.textContent();
  };
  await generate(page);
  const first = await watch();
  await choose(page, '重新生成', '重新生成');
  expect(await watch()).not.toBe(first);
  await choose(page, '恢复上一版', '恢复');
  await expect(text).toHaveText(first!);
  // The third review, after generate and the first '重新生成'. Going back to the earlier version in
  // between gives none back, so the menu offers no further one.
  await choose(page, '重新生成', '重新生成');
  await watch();
  await button(page, '更多').tap();
  await expect(button(page, '重新生成')).toBeHidden();

  await button(page, '重新观看').tap();
  await button(page, '继续 ›').tap();
  await button(page, '分享这一周').tap();
  await expect(page.getByRole('heading', { name: '分享海报' })).toBeVisible();
  await expect(page.getByText('这是它写的第').last()).toBeVisible();
});

test('a review that takes more than ninety seconds still comes', async ({ page, server }) => {
  // The clock has to be replaced before the app loads, so that fastForward can move the app's
  // timers.
  await page.clock.install();
  await openJournal(page, server, addAccount(server));
  standIn.behave({ delay: 8000 });
  await generate(page);
  await expect(reveal(page)).toContainText('AI 正在撰写回顾');
  await page.clock.fastForward(90_000);
  await expect(page.getByText('生成较慢，请稍后同步查看')).toBeVisible();
  // The dialog goes away with the message and opens again by itself once the answer is there.
  await expect(reveal(page)).toBeHidden();
  await expect(reveal(page)).toBeVisible();
  await expect(card(page)).toContainText('这是它写的第');
});

test('a review that takes longer than a proxy waits comes all the same, and counts once', async ({
  page,
  server,
}) => {
  const account = addAccount(server);
  await openJournal(page, server, account);
  standIn.behave({ delay: 3000 });
  await page.route('**/review/generate', async (route) => {
    // Not awaited yet: the server works on the real request for 3 seconds while the page gets a
    // 504 after one.
    const answer = route.fetch();
    await page.waitForTimeout(1000);
    await route.fulfill({ status: 504, contentType: 'text/html', body: '<h1>504 Gateway Time-out</h1>' });
    await answer;
  });
  await generate(page);
  await expect(reveal(page)).toContainText('这是它写的第');
  await expect(page.getByText('网络异常')).toBeHidden();
  // The request that ended in a 504 for the page counts as one review, and nothing adds a second.
  expect(journalOf(server, account)).toMatchObject({ aiGenerateCount: 1 });
});

test('whatever goes wrong is said and counts nothing', async ({ page, server }) => {
  test.slow();
  const account = addAccount(server);
  await openJournal(page, server, account);
  const faults = [
    { says: '暂时连接不上 AI 服务', fault: async () => standIn.behave({ status: 500 }) },
    { says: 'AI 没有写出可用的回顾', fault: async () => standIn.behave({ says: '好的！' }) },
    { says: '服务器没有接入 AI 服务', fault: async () => void (server.backend.world.askAi = null) },
    { says: '网络异常，请稍后重试', fault: () => page.context().setOffline(true) },
  ];
  // The faults aren't undone between rounds, so their order matters: each one has to show over
  // those before it. Being offline comes last because nothing ends it.
  for (const { says, fault } of faults) {
    await fault();
    await generate(page);
    await expect(page.getByText(says)).toBeVisible();
    await expect(reveal(page)).toBeHidden();
  }
  // Put back before the last check, so that a failure there can't leave the server without it.
  server.backend.world.askAi = askAi;
  expect(journalOf(server, account)).toMatchObject({ aiGenerateCount: null, aiStatus: null });
});
