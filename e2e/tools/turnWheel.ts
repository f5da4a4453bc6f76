// Turns a wheel by finger until it stands on a row.
import type { Locator } from '@playwright/test';
import { expect } from '../test.ts';
import { centreOf, type Finger } from './touch.ts';

/** Layout pixels. */
export const ROW_HEIGHT = 40;
/** Milliseconds from one row to the next, also of a slow wheel. */
const RUN = 250;

/** A hand's breadth at a time. `row` is the number that the row shows. */
export async function turnWheel(finger: Finger, wheel: Locator, row: string): Promise<void> {
  const from = await centreOf(wheel);
  await expect(async () => {
    const rows = Number(row) - Number(await wheel.getAttribute('aria-valuetext'));
    if (rows === 0) return;
    const to = { x: from.x, y: from.y - Math.max(-8, Math.min(8, rows)) * ROW_HEIGHT };
    await finger.down(from);
    await finger.glide(from, to);
    // A finger that rests leaves the wheel where it is.
    await finger.glide(to, to, 200);
    await finger.up();
    await expect(wheel).toHaveAttribute('aria-valuetext', row, { timeout: 500 });
    // On a busy machine it may still run, and past the row.
    await wheel.page().waitForTimeout(RUN);
    await expect(wheel).toHaveAttribute('aria-valuetext', row, { timeout: 1 });
  }).toPass();
}
