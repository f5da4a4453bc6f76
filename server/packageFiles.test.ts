/*
 * Follows the package folder from empty to filled while one server runs. The files are written
 * after the server was created, so the test passes only if the folder is looked at anew for each
 * question.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createServer } from './createServer.ts';

test('phones get the package and the proof that links belong to it, once it is built', async () => {
  const packageFolder = mkdtempSync(join(tmpdir(), 'kestova-package-'));
  const server = createServer({ dataFolder: ':memory:', packageFolder });
  const get = (path: string) => server.handle(new Request(`http://localhost${path}`));
  const { packageVersion } = server.backend.world;
  // Without a package the path still answers, with 404, and the version is null, not empty.
  expect((await get('/kestova.apk')).status).toBe(404);
  expect(packageVersion()).toBeNull();

  writeFileSync(join(packageFolder, 'kestova.apk'), 'package');
  // An empty list is enough here: the test compares what is served, not what it proves.
  writeFileSync(join(packageFolder, 'assetlinks.json'), '[]');
  expect(packageVersion(), 'built by an earlier version').toBe('');
  const answer = await get('/kestova.apk');
  expect(answer.headers.get('Content-Type')).toBe('application/vnd.android.package-archive');
  expect(await answer.text()).toBe('package');
  expect(await (await get('/.well-known/assetlinks.json')).json()).toEqual([]);
  server.close();
  rmSync(packageFolder, { recursive: true });
});
