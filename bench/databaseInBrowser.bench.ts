// The object database beside others in Chromium, everything saved to disk.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from '../scripts/findChromium.ts';
import type { Figure } from './Figure.ts';
import { figuresOf } from './objectdb/figuresOf.ts';
import type { Timings } from './objectdb/measurePeers.ts';
import { installPeers } from './tools/installPeers.ts';
import { servePage } from './tools/servePage.ts';

/**
 * Serves the comparison page, opens it in a Chromium whose profile is a temporary folder, and lets
 * the page time itself through its global measure(). The timings come back grouped by operation,
 * and figuresOf turns each group into figures. Messages and errors of the page are passed on to
 * the terminal meanwhile.
 */
export const name = 'Object database in Chromium, 10,000 tasks';

export async function run(): Promise<Figure[]> {
  installPeers();
  const served = await servePage(join(import.meta.dirname, 'objectdb', 'comparisonPage.ts'));
  // A new folder for each run, so databases that an earlier run left in its profile can't
  // influence the timings.
  const profile = mkdtempSync(join(tmpdir(), 'kestova-bench-'));
  const browser = await chromium.launchPersistentContext(profile, {
    executablePath: findChromium(),
    args: ['--disable-background-networking'],
  });
  try {
    const page = await browser.newPage();
    page.on('console', (message) => console.log('  page:', message.text()));
    page.on('pageerror', (error) => console.log('  page:', error));
    await page.goto(served.url);
    const { open, week, search, rename, insert }: Timings = await page.evaluate(() => globalThis.measure());
    return [
      ...figuresOf('open and load', open, { 'SQLite WASM': 0.9, LokiJS: 0.9 }),
      ...figuresOf('a new week query', week, { 'SQLite WASM': 0.25 }),
      ...figuresOf('a text search', search, { LokiJS: 0.8 }),
      ...figuresOf('a saved commit with 20 live weeks', rename, { LokiJS: 0.1 }),
      ...figuresOf('1,000 new tasks, saved', insert),
    ];
  } finally {
    // The browser ends first, as it works with both the server and the profile; the folder goes
    // last, when nothing writes to it any more.
    await browser.close();
    await served.close();
    rmSync(profile, { recursive: true, force: true });
  }
}
