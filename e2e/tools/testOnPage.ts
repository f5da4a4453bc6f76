// The `test` of browser tests that need a page of their own instead of the app.
import { rmSync } from 'node:fs';
import type { ServerOptions } from '../../server/createServer.ts';
import { buildPage } from './buildPage.ts';
import { test } from '../test.ts';

/** `name` is a folder in `e2e/pages`. */
export const testOnPage = (name: string, options: Partial<ServerOptions> = {}) =>
  test.extend({
    serverOptions: [
      // Playwright reads from this pattern that the fixture needs no other.
      // oxlint-disable-next-line no-empty-pattern
      async ({}, provide) => {
        const appFolder = await buildPage(name);
        await provide({ appFolder, ...options });
        rmSync(appFolder, { recursive: true });
      },
      { scope: 'worker' },
    ],
  });
