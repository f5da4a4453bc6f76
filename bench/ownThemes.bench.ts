// How the list of the user's own themes opens and scrolls when it is full: each tile is a whole screen with a wallpaper.
import { setTimeout as sleep } from 'node:timers/promises';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { Finger } from '../e2e/tools/touch.ts';
import { themeSets } from '../server/themes/themes.ts';
import { type Figure, median } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { recordFrames } from './tools/slowestFrames.ts';

export const name = 'The list of 99 themes of one’s own, at full speed';

const THEMES = 99;
const VISITS = 7;
const SWIPES = 10;
/**
 * The rest is part of what is recorded, so frames that come late, such as those of wallpapers
 * still being drawn, count too.
 */
const REST = 1000; // ms
const LONGEST_FRAME = 50; // ms

export async function run(): Promise<Figure[]> {
  const phone = await openTestPage('app');
  const { page, server } = phone;
  try {
    await enterApp(page, server.url);
    // Takes the request handlers off the page, so that wallpapers load without a detour through
    // the test.
    await page.unrouteAll();
    const pictures = themeSets.flatMap(({ light, dark }) => [
      light.phoneImg as string,
      dark.phoneImg as string,
    ]);
    // There are fewer pictures than needed if the sets are few, so they repeat: with 10 pictures,
    // the theme at index 10 gets the first one again.
    const wallpapers = Array.from({ length: THEMES }, (_, index) => pictures[index % pictures.length]!);
    await page.evaluate((all) => window.app.addThemes(...all), wallpapers);
    const finger = await Finger.on(page);

    const opening: number[] = [];
    const scrolling: number[] = [];
    // Takes the last frame as the longest, which relies on recordFrames giving them in rising
    // order.
    const longestFrame = async (work: () => Promise<void>) => (await recordFrames(page, work)).at(-1)!;
    // Each visit adds one value to both lists, so both end with seven.
    while (opening.length < VISITS) {
      opening.push(
        await longestFrame(async () => {
          await page.evaluate(() => window.app.openPage('CustomThemeListPage'));
          await sleep(REST);
        }),
      );
      scrolling.push(
        await longestFrame(async () => {
          // Each swipe moves the finger up by 700 pixels, so the ten together go 7000 pixels down
          // the list.
          for (let swipe = 0; swipe < SWIPES; swipe += 1)
            await finger.swipe({ x: 200, y: 780 }, { x: 200, y: 80 }, 150);
          await sleep(REST);
        }),
      );
      // Going home is outside the recording, and the rest keeps its frames out of the next
      // opening.
      await page.evaluate(() => window.app.openPage('HomeTab'));
      await sleep(REST);
    }
    // The median of seven visits is the fourth by size, so up to three slow visits cannot lift it
    // over the limit by themselves.
    const figure = (label: string, frames: readonly number[]): Figure => ({
      label,
      value: median(frames),
      unit: 'ms',
      atMost: LONGEST_FRAME,
    });
    return [
      figure('the longest frame while the list opens', opening),
      figure('the longest frame while it scrolls', scrolling),
    ];
  } finally {
    await phone.close();
  }
}
