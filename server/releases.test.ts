/*
 * Checks the app's change log, and what an installed app is told about updates. For the second
 * part the real version check of the app runs against a server in the same process: fetch is
 * replaced by a call of the server's handler, and a memory device says who installed the app. Each
 * case has its own package folder and an invented release history, so the outcome doesn't depend
 * on the real one.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { installSession } from '#account/installSession.ts';
import { versionToNumber } from '#core/versions.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { versionCheck } from '#settings/about/versionCalls.ts';
import { version } from '../package.json' with { type: 'json' };
import { createServer } from './createServer.ts';
import { PACKAGE_VERSION } from './packageFiles.ts';
import { releaseHistory } from './releases.ts';

afterEach(() => vi.unstubAllGlobals());

test('the change log begins with this version and goes back in order', () => {
  const versions = releaseHistory.releases.map((release) => release.version);
  expect(versions[0]).toBe(version);
  // Compared as numbers, since as text 2.9.0 would come after 2.10.0.
  expect(versions).toEqual(versions.toSorted((a, b) => versionToNumber(b) - versionToNumber(a)));
});

const STORE = 'com.xiaomi.market';
const BY_HAND = 'com.google.android.packageinstaller';

// An app from the store is measured against the newest release, one installed by hand against the
// package in the folder. So 1.9.9 by hand is offered 2.9.0, not 2.10.0. It is below the oldest
// version served, 2.0.0, yet no update is forced on it where the folder holds nothing newer.
test.each([
  ['1.9.9', STORE, null, { forceUpdate: true, hasUpdate: true, newestVersion: { version: '2.10.0' } }],
  ['2.9.0', STORE, null, { forceUpdate: false, hasUpdate: true, latestVersion: { version: '2.10.0' } }],
  ['2.10.0', STORE, null, { forceUpdate: false, hasUpdate: false, newestVersion: null }],
  ['1.9.9', BY_HAND, '2.9.0', { forceUpdate: true, hasUpdate: true, latestVersion: { version: '2.9.0' } }],
  ['2.9.0', BY_HAND, '2.9.0', { forceUpdate: false, hasUpdate: false, newestVersion: null }],
  ['1.9.9', BY_HAND, '1.9.9', { forceUpdate: false, hasUpdate: false, newestVersion: null }],
  ['1.9.9', BY_HAND, null, { forceUpdate: false, hasUpdate: false, newestVersion: null }],
])(
  'version %s, installed by %s, learns what there is for it beside package %s',
  async (asked, installerPackage, packaged, answer) => {
    const releases = ['2.10.0', '2.9.0', '1.9.9'].map((each) => ({ version: each, importance: 1 }));
    const packageFolder = mkdtempSync(join(tmpdir(), 'kestova-package-'));
    // For null the folder stays empty, which the server takes for no package.
    if (packaged) writeFileSync(join(packageFolder, PACKAGE_VERSION), packaged);
    const releaseHistory = { releases, oldestServed: '2.0.0' };
    const server = createServer({ dataFolder: ':memory:', packageFolder, releaseHistory });
    const phone = createMemoryDevice();
    // The device must name its installer before the version is checked, as this decides what the
    // app is offered.
    device.fill({ ...phone, updates: null, info: { ...phone.info, installerPackage } });
    vi.stubGlobal('fetch', (...call: ConstructorParameters<typeof Request>) =>
      server.handle(new Request(...call)),
    );
    installSession();
    expect(await versionCheck(asked)).toMatchObject(answer);
    server.close();
    rmSync(packageFolder, { recursive: true });
  },
);
