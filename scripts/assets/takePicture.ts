// Takes the picture of the README from the running app. Run it when the app looks different: `npx node scripts/assets/takePicture.ts`
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import sharp from 'sharp';
import { openTestPage } from '../../bench/tools/openTestPage.ts';
import { enterApp } from '../../e2e/tools/enterApp.ts';

const folder = join(import.meta.dirname, '../../docs');
const WIDTH = 390;
const HEIGHT = 844;
const GAP = 30;
/**
 * The id that toId('set', 0) builds in makeThemes.ts: 3 for a set, then 0000 for the first entry
 * of PLACES. Another order there puts another place in the picture.
 */
const HILLS = '000000000000000000030000';
/** Milliseconds until everything that moves has come to rest. */
const REST = 1000;

const phone = await openTestPage('picture');
const { page, server } = phone;
const screens: Buffer[] = [];
/**
 * Screens stand in the picture from left to right in the order of these calls.
 */
const take = async () => {
  await sleep(REST);
  screens.push(await page.screenshot());
};
try {
  await enterApp(page, server.url);
  await page.evaluate((setId) => window.picture.dress(setId), HILLS);
  await page.evaluate(() => window.picture.addTasks());
  await take();

  await page.getByRole('tab', { name: '周', exact: true }).tap();
  await take();

  await page.evaluate(() => window.picture.darken());
  await page.getByRole('tab', { name: '月', exact: true }).tap();
  await take();

  // Three screens take 3 * (390 + 30) - 30 = 1230 pixels, as no gap follows the last.
  const width = screens.length * (WIDTH + GAP) - GAP;
  const images = screens.map((screen) => `<img src="data:image/png;base64,${screen.toString('base64')}">`);
  // The same page now lays out the shots, so the app is gone from here on.
  await page.setViewportSize({ width, height: HEIGHT });
  await page.setContent(
    `<style>body { display: flex; gap: ${GAP}px; margin: 0 } img { width: ${WIDTH}px; border-radius: 36px }</style>${images.join('')}`,
  );
  // Keeps the gaps and the round corners transparent.
  const picture = await page.screenshot({ omitBackground: true });
  mkdirSync(folder, { recursive: true });
  // Brings a screenshot with several pixels to each CSS pixel back to the layout's width.
  await sharp(picture).resize(width).png({ palette: true }).toFile(join(folder, 'app.png'));
} finally {
  await phone.close();
}
