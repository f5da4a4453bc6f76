// How evenly a page draws while something happens to it.
import type { Page } from '@playwright/test';
import type { Figure } from '../Figure.ts';

const LONGEST_FRAME = 17; // ms, 95th percentile

/** The 95th percentile of the times between frames while `gesture` runs. */
export async function slowestFrames(
  page: Page,
  label: string,
  gesture: () => Promise<void>,
): Promise<Figure> {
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
  const frames = await recording.evaluate((recorder) => {
    recorder.isOn = false;
    return recorder.frames.toSorted((a, b) => a - b);
  });
  return { label, value: frames[Math.floor(frames.length * 0.95)]!, unit: 'ms', atMost: LONGEST_FRAME };
}
