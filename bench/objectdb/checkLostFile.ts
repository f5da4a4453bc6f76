// Browsers keep larger parts of a database in files of their own, and may lose one.
import { globSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { KillableChromium } from '../tools/KillableChromium.ts';

/** Gives what went wrong. */
export async function checkLostFile(url: string, profile: string): Promise<string[]> {
  const inBrowser = async <T>(act: (page: Page) => Promise<T>): Promise<T> => {
    const chromium = await KillableChromium.start(profile);
    await chromium.page.goto(url);
    await chromium.page.evaluate(() => databasePage.open());
    const result = await act(chromium.page);
    await chromium.page.evaluate(() => databasePage.close());
    await chromium.kill();
    return result;
  };
  const look = () =>
    inBrowser((page) =>
      page.evaluate(() => ({
        tasks: databasePage.count(),
        texts: databasePage.countLong(),
        losses: databasePage.losses(),
      })),
    );

  await inBrowser((page) => page.evaluate(() => databasePage.lengthen()));
  const before = await look();
  // Their names count up in hexadecimal digits, and older ones may be out of use.
  const files = globSync(`${profile}/Default/IndexedDB/*.blob/**/*`, { withFileTypes: true })
    .filter((file) => file.isFile())
    .toSorted((one, other) => Number.parseInt(one.name, 16) - Number.parseInt(other.name, 16));
  const lost = files.at(-1)!;
  rmSync(join(lost.parentPath, lost.name));
  const first = await look();
  const second = await look();
  console.log(`One of ${files.length} files lost: ${first.texts} of ${before.texts} texts are left`);
  // An older part may still have the lost tasks as they were before.
  const isRescued = first.texts > 0 && first.texts < before.texts;
  const isLasting = second.tasks === first.tasks && second.texts === first.texts;
  return [
    ...(isRescued && isLasting ? [] : [`a lost file left ${first.texts}, then ${second.texts} texts`]),
    ...(first.losses === 1 && second.losses === 0 ? [] : ['the user was not told once of a lost file']),
  ];
}
