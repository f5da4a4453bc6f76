// The `test` of every browser test: a page of the app on a server of this worker's own, and a finger to use it with.
// A test fails when the page reports an error that nobody caught.
import { test as base, expect } from '@playwright/test';
import type { ServerOptions } from '../server/createServer.ts';
import { type RunningServer, startServer } from './tools/startServer.ts';
import { Finger } from './tools/touch.ts';

interface PerTest {
  finger: Finger;
  /** Errors that the page reported; a test that provokes one empties the list. */
  pageErrors: Error[];
}

interface PerWorker {
  server: RunningServer;
  /** What a test file wants to be different about its server. */
  serverOptions: Partial<ServerOptions>;
}

export const test = base.extend<PerTest, PerWorker>({
  serverOptions: [{}, { scope: 'worker', option: true }],
  server: [
    async ({ serverOptions }, provide) => {
      const server = await startServer(serverOptions);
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
