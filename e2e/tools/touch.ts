// A finger on the page. Mouse events hide the hard faults: a browser cancels touches that it takes for scrolling.
import type { Locator, Page } from '@playwright/test';
import { setTimeout as sleep } from 'node:timers/promises';

export interface Point {
  x: number;
  y: number;
}

export async function centreOf(element: Locator): Promise<Point> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Sooner, a press on what the one before has opened or changed counts as its second half. */
export const pauseBetweenPresses = (page: Page): Promise<void> => page.waitForTimeout(400);

/** Milliseconds between two moves: one frame. */
const FRAME = 16;
const TAP = 30;
/** Long enough for every long press of the app. */
const LONG_PRESS = 600;

export class Finger {
  readonly #send: (type: string, points: readonly Point[]) => Promise<void>;

  private constructor(send: (type: string, points: readonly Point[]) => Promise<void>) {
    this.#send = send;
  }

  static async on(page: Page): Promise<Finger> {
    const session = await page.context().newCDPSession(page);
    return new Finger(async (type, points) => {
      await session.send('Input.dispatchTouchEvent', {
        type: type as 'touchStart',
        touchPoints: points.map((point, id) => ({ ...point, id })),
      });
    });
  }

  down(at: Point): Promise<void> {
    return this.#send('touchStart', [at]);
  }

  move(to: Point): Promise<void> {
    return this.#send('touchMove', [to]);
  }

  up(): Promise<void> {
    return this.#send('touchEnd', []);
  }

  /** What the system does when a call comes in or another gesture wins. */
  cancel(): Promise<void> {
    return this.#send('touchCancel', []);
  }

  /** Moves a finger that is down along a straight line, frame by frame. */
  async glide(from: Point, to: Point, milliseconds = 300): Promise<void> {
    const steps = Math.max(2, Math.round(milliseconds / FRAME));
    for (let step = 1; step <= steps; step += 1) {
      const part = step / steps;
      // One after the other: that is what makes it a movement.
      await this.move({ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part });
      await sleep(FRAME);
    }
  }

  /** Two fingers, each along its own line. */
  async pinch(from: readonly Point[], to: readonly Point[], steps = 10): Promise<void> {
    await this.#send('touchStart', from.slice(0, 1));
    await this.#send('touchStart', from);
    for (let step = 1; step <= steps; step += 1) {
      const between = (start: number, end: number) => start + ((end - start) * step) / steps;
      const places = from.map(({ x, y }, id) => ({ x: between(x, to[id]!.x), y: between(y, to[id]!.y) }));
      await this.#send('touchMove', places);
    }
    await this.#send('touchEnd', []);
  }

  async tap(at: Point): Promise<void> {
    await this.down(at);
    await sleep(TAP);
    await this.up();
  }

  async swipe(from: Point, to: Point, milliseconds = 200): Promise<void> {
    await this.down(from);
    await this.glide(from, to, milliseconds);
    await this.up();
  }

  /** Holds, drags and lets go, as one reorders a list. */
  async dragAfterLongPress(from: Point, to: Point, milliseconds = 500): Promise<void> {
    await this.down(from);
    await sleep(LONG_PRESS);
    await this.glide(from, to, milliseconds);
    await this.up();
  }
}
