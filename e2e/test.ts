// The `test` of every browser test: a page of the app on a server of this worker's own, and a finger to use it with.
// A test fails when the page reports an error that nobody caught.
import { rmSync } from 'node:fs';
import { test as base, expect } from '@playwright/test';
import type { Browser } from '../scripts/browsers/platformParts.ts';
import type { ServerOptions } from '../server/createServer.ts';
import { makeOlder } from './tools/makeOlder.ts';
import { type RunningServer, startServer } from './tools/startServer.ts';
import { Finger } from './tools/touch.ts';

interface PerTest {
  finger: Finger;
  /** Errors that the page reported; a test that provokes one empties the list. */
  pageErrors: Error[];
}

export interface PerWorker {
  server: RunningServer;
  /** What a test file wants to be different about its server. */
  serverOptions: Partial<ServerOptions>;
  /** The app runs as in the oldest one that may open it. */
  oldest: Browser | null;
}

export const test = base.extend<PerTest, PerWorker>({
  serverOptions: [{}, { scope: 'worker', option: true }],
  oldest: [null, { scope: 'worker', option: true }],
  server: [
    async ({ serverOptions, oldest }, provide) => {
      const older = oldest && makeOlder(serverOptions.appFolder ?? 'dist', oldest);
      const server = await startServer({ ...serverOptions, ...(older && { appFolder: older }) });
      await provide(server);
      await server.stop();
      if (older) rmSync(older, { recursive: true });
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
