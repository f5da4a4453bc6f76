// What five years of heavy use do to a new phone, to each start and to the pages. `npm run bench years` runs it alone.
import type { Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp, goBack, pullDrawer, signInByEmail } from '../e2e/tools/enterApp.ts';
import type { RunningServer } from '../e2e/tools/startServer.ts';
import { Finger } from '../e2e/tools/touch.ts';
import { type Figure, median } from './Figure.ts';
import { longestFrame } from './tools/mainThread.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { starter } from './tools/timeStart.ts';
import { addFiveYears, ADDRESS } from './years/addFiveYears.ts';

export const name = 'Five years of heavy use, 85,000 records, processor at full speed';

const STARTS = 7;
const SWIPES = 4;
const LONGEST_FRAME = 100; // ms
/** Milliseconds, for a page that comes or goes. */
const REST = 1000;
/** Milliseconds, for the sync that follows a start, and for a journal that is written anew. */
const SYNC = 10_000;
const LONGEST_SYNC = 300_000; // ms

/** How many of the account's records have not arrived when the first sync says that it is done. */
async function syncNewPhone(page: Page, server: RunningServer, account: string): Promise<number> {
  await enterApp(page, server.url);
  await signInByEmail(page, server, ADDRESS);
  await page.waitForFunction(() => window.app.isSyncing());
  await page.waitForFunction(() => !window.app.isSyncing(), null, { timeout: LONGEST_SYNC });
  const held = await page.evaluate(() => window.app.countRecords());
  const own = server.backend.database
    .prepare('SELECT model, count(*) AS count FROM records WHERE owner = ? GROUP BY model')
    .all(account) as { model: string; count: number }[];
  return own.reduce((sum, { model, count }) => sum + Math.max(0, count - (held[model] ?? 0)), 0);
}

/** Without a search by role, which would keep the page busy while it is measured. */
const press = (page: Page, selector: string, text = ''): Promise<void> =>
  page.evaluate(
    ([wanted, label]) => {
      const found = [...document.querySelectorAll<HTMLElement>(wanted!)];
      found.findLast(({ textContent }) => label === '' || textContent === label)!.click();
    },
    [selector, text],
  );

async function visitPages(page: Page): Promise<Figure[]> {
  const finger = await Finger.on(page);
  const figures: Figure[] = [];
  const measure = async (label: string, act: () => Promise<void>) => {
    const value = await longestFrame(page, act);
    figures.push({ label: `${label}: the longest frame`, value, unit: 'ms', atMost: LONGEST_FRAME });
  };
  const visit = (label: string, open: () => Promise<void>) =>
    measure(label, async () => {
      await open();
      await sleep(REST);
      for (let swipe = 0; swipe < SWIPES; swipe += 1) {
        await finger.swipe({ x: 200, y: 650 }, { x: 200, y: 150 });
      }
      await sleep(REST);
    });
  const visitFromDrawer = async (label: string, selector: string, text?: string) => {
    await pullDrawer(finger);
    await sleep(REST);
    await visit(label, () => press(page, selector, text));
  };

  await measure('the sync after a start', () => sleep(SYNC));
  await visit('day', async () => {});
  await visit('week', () => press(page, '[role=tab]', '周'));
  await visit('month', () => press(page, '[role=tab]', '月'));
  await visit('own page', () => press(page, '[role=tab]', '我的'));
  await press(page, '[role=tab]', '首页');
  await sleep(REST);
  await visitFromDrawer('quadrants', 'button', '四象限');
  await visitFromDrawer('inbox', '[data-testid=drawer-collection]');
  await visitFromDrawer('a list with 10,000 tasks', 'button', '清单 1');

  const pages = {
    lists: 'TaskCategoryListPage',
    'overdue tasks': 'ExpiredTasksPage',
    journal: 'NoteCreatePage',
    'all journals': 'NoteHistory',
    'report of a week': 'WeekReportCreate',
    diary: 'DiaryListPage',
    anniversaries: 'AnniversaryPage',
    'search with hits': 'HomeSearch',
    settings: 'MoreSetting',
  };
  for (const [label, route] of Object.entries(pages)) {
    await visit(label, () => page.evaluate((wanted) => window.app.openPage(wanted), route));
    await goBack(page);
  }
  return figures;
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    const missing = await syncNewPhone(page, server, addFiveYears(server.backend));
    await page.evaluate(() => window.app.saved());

    const start = await starter(page);
    // The first one finds the journal as the sync has left it, and writes it anew.
    await start();
    await sleep(SYNC);
    const times: number[] = [];
    while (times.length < STARTS) times.push(await start());
    // Whoever opens the app anew has nothing in memory of the pages before.
    const context = page.context();
    await page.close();
    const opened = await context.newPage();
    await opened.goto(server.url);
    await opened.getByTestId('task-title').first().waitFor();
    return [
      { label: 'records missing after the first sync', value: missing, unit: '', atMost: 0 },
      { label: 'until the tasks of today show', value: median(times), unit: 'ms', atMost: 300 },
      ...(await visitPages(opened)),
    ];
  } finally {
    await phone.close();
  }
}
