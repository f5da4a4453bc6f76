// How evenly a page draws while something happens to it.
import type { Page } from '@playwright/test';
import type { Figure } from '../Figure.ts';

const LONGEST_FRAME = 17; // ms, 95th percentile

/** The times between frames while `gesture` runs, from the shortest to the longest. */
export async function recordFrames(page: Page, gesture: () => Promise<void>): Promise<readonly number[]> {
  const recording = await page.evaluateHandle(() => {
    const frames: number[] = [];
    const recorder = { frames, isOn: true };
    let last = performance.now();
    const onFrame = (now: number) => {
      frames.push(now - last);
      last = now;
      if (recorder.isOn) requestAnimationFrame(onFrame);
    };
    requestAnimationFrame(onFrame);
    return recorder;
  });
  await gesture();
  return recording.evaluate((recorder) => {
    recorder.isOn = false;
    return recorder.frames.toSorted((a, b) => a - b);
  });
}

/** The 95th percentile. */
export async function slowestFrames(
  page: Page,
  label: string,
  gesture: () => Promise<void>,
): Promise<Figure> {
  const frames = await recordFrames(page, gesture);
  return { label, value: frames[Math.floor(frames.length * 0.95)]!, unit: 'ms', atMost: LONGEST_FRAME };
}
