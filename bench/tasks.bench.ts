// What the task views cost on a phone that is four times slower than this machine, and how their queries grow.
import { join } from 'node:path';
import type { Figure } from './Figure.ts';
import { measureWeeks } from './tasks/measureWeeks.ts';
import { openPhone } from './tools/openPhone.ts';
import { servePage } from './tools/servePage.ts';

export const name = 'Task views, 10,000 tasks and 200 series, processor slowed four times; task queries';

const SLOWER = 4;
const ROUNDS = 60;

export const run = async (): Promise<Figure[]> => [...(await measureViews()), ...(await measureQueries())];

async function measureViews(): Promise<Figure[]> {
  const served = await servePage(join(import.meta.dirname, 'tasks', 'viewsPage.ts'));
  const phone = await openPhone();
  const { page } = phone;
  try {
    page.on('pageerror', (error) => console.log('  page:', error));
    await page.goto(served.url);
    await page.waitForFunction(() => 'turnMonth' in globalThis);
    await phone.slowDown(SLOWER);
    const measure = async (action: () => number | Promise<number>) => {
      const times: number[] = [];
      while (times.length < ROUNDS) times.push(await page.evaluate(action));
      return lowerQuartile(times);
    };
    const statusChange = await measure(() => globalThis.changeStatus());
    const month = await measure(() => globalThis.turnMonth());
    return [
      { label: 'a status change, all views live', value: statusChange, unit: 'ms', atMost: 16 },
      { label: 'a new month', value: month, unit: 'ms', atMost: 50 },
    ];
  } finally {
    await phone.close();
    await served.close();
  }
}

/** Not the median: what else runs on the machine only ever adds time, and four times as much here. */
const lowerQuartile = (times: readonly number[]): number =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length / 4)]!;

/** The cost of a week grows with the week, not with the database. */
async function measureQueries(): Promise<Figure[]> {
  const { few, dense, long } = await measureWeeks();
  return [
    { label: 'a new week among 10,000 tasks', value: few, unit: 'ms' },
    { label: 'among 50,000 in the same two years', value: dense / few, unit: '×', atMost: 6 },
    { label: 'among 50,000 in ten years', value: long / few, unit: '×', atMost: 1.5 },
  ];
}
