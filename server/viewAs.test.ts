/*
 * Runs the command as a process of its own on the data folder of a server that stays open in the
 * test, and trades the printed code at that server for the account. An unknown name must end with
 * status 1 and one line on stderr.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createServer } from './createServer.ts';
import { callServer } from './testing/callServer.ts';

test('whoever runs the server gets a code for one of its accounts, or one line that says why not', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-view-'));
  const server = createServer({ dataFolder });
  const viewAs = (who: string) =>
    spawnSync(process.execPath, ['server/viewAs.ts', who], {
      env: { ...process.env, KESTOVA_DATA: dataFolder },
      encoding: 'utf8',
    });
  const userId = server.backend.accounts.create();

  // The code stands alone on the first line of stdout; the note on its validity follows on the
  // second.
  const [code] = viewAs(userId).stdout.split('\n');
  expect((await callServer(server, 'v3/auth/user/impersonate', { code })).data).toMatchObject({ userId });
  expect(viewAs('nobody')).toMatchObject({
    status: 1,
    stderr: expect.stringMatching(/^No account belongs to "nobody".*\n$/),
  });

  // A user_version of 5 plays the part of data from another version. The command must give up
  // without touching it, so the number is still 5 afterwards.
  const version = () => server.backend.database.prepare('PRAGMA user_version').get();
  server.backend.database.exec('PRAGMA user_version = 5');
  const another = { status: 1, stderr: expect.stringMatching(/^The data in .* another version .*\n$/) };
  expect(viewAs(userId)).toMatchObject(another);
  expect(version()).toEqual({ user_version: 5 });
  server.close();
  rmSync(dataFolder, { recursive: true });
}, 30_000);
