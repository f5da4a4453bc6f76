import { expect, test } from 'vitest';
import { versionToNumber } from '#core/versions.ts';
import { version } from '../package.json' with { type: 'json' };
import { createServer } from './createServer.ts';
import { releaseHistory } from './releases.ts';
import { callServer } from './testing/callServer.ts';

test('the change log begins with this version and goes back in order', () => {
  const versions = releaseHistory.releases.map((release) => release.version);
  expect(versions[0]).toBe(version);
  expect(versions).toEqual(versions.toSorted((a, b) => versionToNumber(b) - versionToNumber(a)));
});

test.each([
  ['1.9.9', { forceUpdate: true, hasUpdate: true, newestVersion: { version: '2.10.0' } }],
  ['2.9.0', { forceUpdate: false, hasUpdate: true, latestVersion: { version: '2.10.0' } }],
  ['2.10.0', { forceUpdate: false, hasUpdate: false, newestVersion: null }],
])('an app of version %s learns what there is for it', async (asked, answer) => {
  const releases = ['2.10.0', '2.9.0', '1.9.9'].map((each) => ({ version: each, importance: 1 }));
  const server = createServer({
    dataFolder: ':memory:',
    releaseHistory: { releases, oldestServed: '2.0.0' },
  });
  const { data } = await callServer(server, 'public/version/check', { platform: 'android', version: asked });
  expect(data).toMatchObject(answer);
  server.close();
});
