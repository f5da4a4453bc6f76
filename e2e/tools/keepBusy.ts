// A slow phone at its slowest: for a while after an event the page does nothing else, and hears late of every touch.
import type { Page } from '@playwright/test';

export const keepBusy = (page: Page, after: 'pointerdown' | 'click', milliseconds: number) =>
  page.evaluate(
    ([type, duration]) => {
      const beBusy = () => {
        const end = performance.now() + duration;
        while (performance.now() < end);
      };
      addEventListener(type, beBusy, { once: true });
    },
    [after, milliseconds] as const,
  );

/** What a busy page has put off, it does that much later than it wanted to. */
export const delayTimers = (page: Page, milliseconds: number) =>
  page.evaluate((delay) => {
    const start = setTimeout;
    globalThis.setTimeout = ((work: () => void, wait = 0) => start(work, wait + delay)) as typeof setTimeout;
  }, milliseconds);
