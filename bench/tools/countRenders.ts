// How often React draws anything on a page, as its own developer tools hear of it.
import type { Page } from '@playwright/test';

/** Call it before the page loads. Gives a function that tells the number so far. */
export async function countRenders(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(() => {
    globalThis.renders = 0;
    globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: () => (globalThis.renders += 1),
      onCommitFiberUnmount: () => {},
    };
  });
  return () => page.evaluate(() => globalThis.renders);
}

declare global {
  var renders: number;
  var __REACT_DEVTOOLS_GLOBAL_HOOK__: object;
}
