// How soon a user who opens the app again sees it, and how much script that takes.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Page } from '@playwright/test';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { type Figure, median } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { starter } from './tools/timeStart.ts';

export const name = 'Second start, 10,000 tasks';

const TASKS = 10_000;
const ROUNDS = 7;

/** Compressed, in kB: the scripts that the page has asked for until now. What the service worker hands out is not compressed. */
async function scriptSize(page: Page, appFolder: string): Promise<number> {
  const urls = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  const scripts = new Set(urls.map((url) => new URL(url).pathname).filter((path) => path.endsWith('.js')));
  const sizes = [...scripts].map((path) => gzipSync(readFileSync(join(appFolder, path))).length);
  return sizes.reduce((sum, size) => sum + size, 0) / 1000;
}

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server, appFolder } = phone;
  try {
    await enterApp(page, server.url);
    await page.evaluate((count) => window.app.addManyTasks(count), TASKS);
    const start = await starter(page);
    const times: number[] = [];
    while (times.length < ROUNDS) times.push(await start());
    return [
      { label: 'until the tasks show', value: median(times), unit: 'ms', atMost: 100 },
      { label: 'script, compressed', value: await scriptSize(page, appFolder), unit: 'kB', atMost: 600 },
    ];
  } finally {
    await phone.close();
  }
}
