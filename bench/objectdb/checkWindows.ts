// Two windows that want one database.
import { chromium, type Page } from '@playwright/test';
import { findChromium } from '../../scripts/findChromium.ts';

/**
 * Gives an empty text if the call succeeds and the error as text if it fails, so a call that
 * wrongly succeeds never contains IN_USE.
 */
const refusal = (page: Page, call: () => Promise<void>) => page.evaluate(call).then(() => '', String);

/** Gives what went wrong. */
export async function checkWindows(url: string): Promise<string[]> {
  const faults: string[] = [];
  // Collects faults instead of throwing, so that one broken expectation does not hide the later
  // ones.
  const expect = (what: string, holds: boolean) => {
    console.log(`${holds ? '✓' : '✗'} ${what}`);
    if (!holds) faults.push(`not so: ${what}`);
  };
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking'],
  });
  try {
    // Both windows need the same context, because separate contexts share no storage and would
    // never meet.
    const context = await browser.newContext();
    const openWindow = async (): Promise<Page> => {
      const page = await context.newPage();
      await page.goto(url);
      return page;
    };
    const [first, second] = [await openWindow(), await openWindow()];
    await first.evaluate(() => databasePage.open());
    await first.evaluate(() => databasePage.fill());

    expect(
      'a second window is refused',
      (await refusal(second, () => databasePage.open())).includes('IN_USE'),
    );
    expect(
      'an open database cannot be removed',
      (await refusal(second, () => databasePage.remove())).includes('IN_USE'),
    );

    // raiseLevels() returns without waiting for the save, so the takeover may begin while this
    // commit is still on its way to the disk.
    await first.evaluate(() => databasePage.raiseLevels());
    await second.evaluate(() => databasePage.open(true));
    expect('the other window closed its database', await first.evaluate(() => databasePage.isClosed()));
    expect('and was told so', await first.evaluate(() => databasePage.isTakenOver()));
    const levels = await second.evaluate(() => databasePage.levels());
    // fill() gave every task level 0 and the commit raised every hundredth to 1. Without that
    // commit the text would be just 0.
    expect('its last commit came along', levels.join() === '0,1');

    // Both calls are in one evaluate and the close is not awaited, so the open begins while the
    // close is still going on.
    await second.evaluate(() => {
      void databasePage.close();
      return databasePage.open();
    });
    expect(
      'a window may open again what it is still closing',
      (await second.evaluate(() => databasePage.count())) > 0,
    );
    // The window goes without calling close() on its database. The open in the first window does
    // not ask to take over, so it succeeds only if the database is free.
    await second.close();
    await first.evaluate(() => databasePage.open());
    expect('a closed window frees its database', !(await first.evaluate(() => databasePage.isClosed())));

    // Closed first, since removing an open database is refused, as seen above.
    await first.evaluate(() => databasePage.close());
    const before = await first.evaluate(() => databasePage.paths());
    await first.evaluate(() => databasePage.remove());
    const after = await first.evaluate(() => databasePage.paths());
    expect('a removed database is gone', before.length === 1 && after.length === 0);
  } finally {
    await browser.close();
  }
  return faults;
}
