// The `test` of every browser test: a page of the app on a server of this worker's own, and a finger to use it with.
// A test fails when the page reports an error that nobody caught.
import { test as base, expect } from '@playwright/test';
import { type RunningServer, startServer } from './startServer.ts';
import { Finger } from './touch.ts';

interface PerTest {
  finger: Finger;
  /** Errors that the page reported; a test that provokes one empties the list. */
  pageErrors: Error[];
}

interface PerWorker {
  server: RunningServer;
}

export const test = base.extend<PerTest, PerWorker>({
  server: [
    // Playwright reads from this pattern that the fixture needs no other.
    // oxlint-disable-next-line no-empty-pattern
    async ({}, provide) => {
      const server = await startServer();
      await provide(server);
      await server.stop();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ server }, provide) => provide(server.url),
  finger: async ({ page }, provide) => provide(await Finger.on(page)),
  pageErrors: [
    async ({ page }, provide) => {
      const errors: Error[] = [];
      page.on('pageerror', (error) => errors.push(error));
      await provide(errors);
      expect(errors).toEqual([]);
    },
    { auto: true },
  ],
});

export { expect };
