// A disk without room, and then with room again.
import { chromium } from '@playwright/test';
import { findChromium } from '../../scripts/findChromium.ts';

/** Bytes: enough for an empty database. */
const LITTLE_ROOM = 100_000;

/** Gives what went wrong. */
export async function checkFullDisk(url: string): Promise<string[]> {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking'],
  });
  try {
    const page = await browser.newPage();
    await page.goto(url);
    const settings = await page.context().newCDPSession(page);
    const { origin } = new URL(url);
    // The small quota has to be in force before the database opens and fills, and it holds for
    // this origin alone.
    await settings.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: LITTLE_ROOM });
    await page.evaluate(() => databasePage.open());
    await page.evaluate(() => databasePage.fill());
    // fill() waits for the save too, so by now a save without room has had its chance to fail.
    const isFull = !(await page.evaluate(() => databasePage.saved()));
    // Without a quotaSize the override ends and the usual quota is back, so the next saved() can
    // succeed.
    await settings.send('Storage.overrideQuotaForOrigin', { origin });
    const isSaved = await page.evaluate(() => databasePage.saved());
    // This count comes from the page that still holds the tasks. After the reload they can come
    // only from the disk: with 2000 made and 1500 found, 500 are lost.
    const made = await page.evaluate(() => databasePage.count());
    await page.reload();
    await page.evaluate(() => databasePage.open());
    const found = await page.evaluate(() => databasePage.count());
    console.log(`Full disk: made ${made}, found ${found} after there was room`);
    return [
      ...(isFull ? [] : ['the disk was never full, so it shows nothing']),
      ...(isSaved && found === made ? [] : [`a full disk lost ${made - found} tasks`]),
    ];
  } finally {
    await browser.close();
  }
}
