// The `test` of browser tests that need a page of their own instead of the app.
import type { ServerOptions } from '../../server/createServer.ts';
import { test } from '../test.ts';
import { builtPage } from './buildOnce.ts';

/** `name` is a folder in `e2e/pages`. */
export const testOnPage = (name: string, options: Partial<ServerOptions> = {}) =>
  test.extend({
    serverOptions: [
      // Playwright reads from this pattern that the fixture needs no other.
      // oxlint-disable-next-line no-empty-pattern
      ({}, provide) => provide({ appFolder: builtPage(name), ...options }),
      { scope: 'worker' },
    ],
  });
