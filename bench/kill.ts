// `npm run kill`: kills Chromium in the middle of its work, again and again. What the database called saved must be there
// afterwards, and never half a commit. Then a file of it is lost, two windows want the same database, and the disk is full.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { checkFullDisk } from './objectdb/checkFullDisk.ts';
import { checkLostFile } from './objectdb/checkLostFile.ts';
import { checkWindows } from './objectdb/checkWindows.ts';
import { KillableChromium } from './tools/KillableChromium.ts';
import { servePage } from './tools/servePage.ts';

const TRIES = 20;
const TASKS = 2000;

const served = await servePage(join(import.meta.dirname, 'objectdb', 'killPage.ts'));
const profile = mkdtempSync(join(tmpdir(), 'kestova-kill-'));
const faults: string[] = [];

async function openPage(): Promise<KillableChromium> {
  const chromium = await KillableChromium.start(profile);
  await chromium.page.goto(served.url);
  await chromium.page.evaluate(() => databasePage.open());
  return chromium;
}

/** Gives the last level that the page reported as saved. */
async function killWhileSaving(): Promise<number> {
  const chromium = await openPage();
  let saved = 0;
  chromium.page.on('console', (message) => {
    const [, level] = /^saved (\d+)$/.exec(message.text()) ?? [];
    if (level) saved = Number(level);
  });
  await chromium.page.evaluate(() => void databasePage.raiseForever());
  await wait(200 + Math.random() * 400);
  await chromium.kill();
  return saved;
}

try {
  const first = await openPage();
  await first.page.evaluate(() => databasePage.fill());
  await first.kill();
  for (let attempt = 1; attempt <= TRIES; attempt++) {
    const saved = await killWhileSaving();
    const chromium = await openPage();
    const [levels, count] = await chromium.page.evaluate(
      () => [databasePage.levels(), databasePage.count()] as const,
    );
    await chromium.kill();
    const [untouched, found = 0, ...others] = levels;
    console.log(`${attempt}: saved ${saved}, found ${found}`);
    if (saved === 0) faults.push(`try ${attempt} saved nothing, so it shows nothing`);
    if (found < saved) faults.push(`try ${attempt} lost ${saved - found} commits`);
    if (untouched !== 0 || others.length > 0)
      faults.push(`try ${attempt} left half a commit: levels ${levels.join()}`);
    if (count !== TASKS) faults.push(`try ${attempt} has ${count} tasks`);
  }
  faults.push(...(await checkLostFile(served.url, profile)));
  faults.push(...(await checkWindows(served.url)), ...(await checkFullDisk(served.url)));
} finally {
  await served.close();
  rmSync(profile, { recursive: true, force: true });
}
console.log(faults.length === 0 ? `Nothing was lost in ${TRIES} tries` : faults.join('\n'));
process.exit(faults.length === 0 ? 0 : 1);
