// How the app answers while it works on photos as large as phones take them, on a phone four times slower than this machine.
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { enterApp } from '../e2e/tools/enterApp.ts';
import { centreOf, Finger } from '../e2e/tools/touch.ts';
import type { Figure } from './Figure.ts';
import { openTestPage } from './tools/openTestPage.ts';
import { slowestFrames } from './tools/slowestFrames.ts';

export const name = 'Photos of 12 megapixels, processor slowed four times';

const SLOWER = 4;
/**
 * Both the number of files made and the number that the page must list before the tapping ends.
 */
const PHOTOS = 30;
/** Milliseconds until the screen shows what a tap has done. */
const LONGEST_ANSWER = 100;

/** As many files as wanted, each as hard to draw as a real photo. */
async function takePhotos(folder: string): Promise<string[]> {
  // An even surface would shrink to almost nothing as a JPEG and be quick to decode; noise keeps
  // the file large. It is made at 1000 by 750 and enlarged four times each way, which gives the 12
  // megapixels.
  const noise = { type: 'gaussian' as const, mean: 128, sigma: 40 };
  const first = join(folder, '1.jpg');
  await sharp({ create: { width: 1000, height: 750, channels: 3, background: '#000', noise } })
    .resize(4000, 3000)
    .jpeg({ quality: 92 })
    .toFile(first);
  // The photo is encoded once and then copied. Index 0 names `1.jpg`, the original itself, which
  // must not be copied onto itself.
  return Array.from({ length: PHOTOS }, (_, index) => {
    const copy = join(folder, `${index + 1}.jpg`);
    if (copy !== first) copyFileSync(first, copy);
    return copy;
  });
}

async function choose(page: Page, opener: string, photos: string[]): Promise<void> {
  // Starts to wait before the tap and is awaited after it: the chooser may open during the tap,
  // and a later wait would miss it.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: opener, exact: true }).tap();
  await (await chooser).setFiles(photos);
}

async function measureCropping(photo: string): Promise<Figure[]> {
  const phone = await openTestPage('controls');
  try {
    const { page, server } = phone;
    await page.goto(server.url);
    await choose(page, '选择头像', [photo]);
    const frame = page.getByTestId('crop-frame');
    const { x, y } = await centreOf(frame);
    const finger = await Finger.on(page);
    await sleep(1000);
    await phone.slowDown(SLOWER);
    // Two fingers on either side of the middle, the right one also lower: `apart(30)` puts them 30
    // to the left, and 30 to the right and down. Going from 30 to 120 widens the gap four times.
    const apart = (distance: number) => [
      { x: x - distance, y },
      { x: x + distance, y: y + distance },
    ];
    const zoom = await slowestFrames(page, 'zooming a photo under the crop frame', async () => {
      await finger.pinch(apart(30), apart(120), 150);
      await finger.pinch(apart(120), apart(40), 150);
    });
    const move = await slowestFrames(page, 'moving it', async () => {
      await finger.swipe({ x, y }, { x: x - 100, y: y - 150 }, 1500);
      await finger.swipe({ x, y }, { x: x + 100, y: y + 150 }, 1500);
    });
    return [zoom, move];
  } finally {
    await phone.close();
  }
}

async function measureAnswer(photos: string[]): Promise<Figure> {
  const phone = await openTestPage('pictures');
  try {
    const { page, server } = phone;
    await enterApp(page, server.url);
    await page.evaluate(() => window.sync.addTask('照片'));
    await page.evaluate(() => window.pictures.open('照片'));
    await phone.slowDown(SLOWER);
    await choose(page, '添加图片', photos);
    // Tapping starts once the first picture is listed, so that the taps fall into the work on the
    // others.
    await page.getByRole('button', { name: '图片1', exact: true }).waitFor();
    // From the finger to the next frame on the screen, as the browser counts it.
    const answers = await page.evaluateHandle(() => {
      const durations: number[] = [];
      const observer = new PerformanceObserver((list) => {
        // One tap also yields entries for its pointer events; only the click is taken.
        for (const entry of list.getEntries()) if (entry.name === 'click') durations.push(entry.duration);
      });
      // Without the threshold the browser reports only events of 104 ms or more, and quicker
      // answers would be lost.
      observer.observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
      return durations;
    });
    const listed = page.getByRole('dialog').locator('output');
    const finger = await Finger.on(page);
    let taps = 0;
    while ((await listed.innerText()) !== String(PHOTOS)) {
      // The place is looked up for each tap, so that a button that has moved is still hit.
      await finger.tap(await centreOf(page.getByRole('button', { name: /^按了/ })));
      taps += 1;
      await sleep(100);
    }
    // Stays empty when no click reached the threshold; the 0 keeps `Math.max` from giving minus
    // infinity.
    const slowest = await answers.evaluate((durations) => Math.max(0, ...durations));
    return {
      label: `the slowest of ${taps} taps while ${PHOTOS} upload`,
      value: slowest,
      unit: 'ms',
      atMost: LONGEST_ANSWER,
    };
  } finally {
    await phone.close();
  }
}

export async function run(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-photos-'));
  try {
    const photos = await takePhotos(folder);
    // One after the other, so that the two slowed pages never compete for the processor.
    return [...(await measureCropping(photos[0]!)), await measureAnswer(photos)];
  } finally {
    rmSync(folder, { recursive: true });
  }
}
