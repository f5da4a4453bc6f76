/*
 * Makes one real data folder, then runs server/checkBackup.ts as a process of its own on copies of
 * it, whole or cut short, and compares what it prints and the file's time of change. The script's
 * path is relative, so the tests must run from the project's root.
 */
import { spawnSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync, statSync, truncateSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createServer } from './createServer.ts';
import { FILE } from './storage/openDatabase.ts';

let folder: string;

beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-backup-'));
  createServer({ dataFolder: join(folder, 'data') }).close();
});
afterAll(() => rmSync(folder, { recursive: true }));

test.each([
  ['is whole', Infinity, 'This backup is whole.'],
  ['broke off', 100_000, 'This backup is damaged: keep an older one.'],
  ['broke off at its start, as on a full disk', 0, 'This backup is damaged: keep an older one.'],
])('a copy that %s is called so, and stays as it is', (_, length, says) => {
  const copy = join(folder, `${length}`);
  cpSync(join(folder, 'data'), copy, { recursive: true });
  // Infinity marks the uncut copy. At 0 the file still exists, so the script doesn't report a
  // missing backup.
  if (length !== Infinity) truncateSync(join(copy, FILE), length);
  const { mtimeMs } = statSync(copy);
  const { stdout, stderr } = spawnSync(process.execPath, ['server/checkBackup.ts', copy], {
    encoding: 'utf8',
  });
  expect(stdout + stderr).toBe(`${says}\n`);
  // It may lie where nobody can write.
  expect(statSync(copy).mtimeMs).toBe(mtimeMs);
});
