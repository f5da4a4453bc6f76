/*
 * Blocks the log's folder with a file of the same name, lets three calls fail with a single
 * message on the console, then clears the way and expects the next call in the log.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { logToFile } from './log.ts';

test('a log that cannot be written is told once, however many calls there are', () => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  const folder = mkdtempSync(join(tmpdir(), 'kestova-log-'));
  const inTheWay = join(folder, 'logs');
  writeFileSync(inTheWay, '');
  const log = logToFile(folder);
  for (let call = 0; call < 3; call++) log({ event: 'call' });
  rmSync(inTheWay);
  log({ event: 'last' });
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The server goes on, .*EEXIST.*$/)]]);
  // Without flags the dot stops at a line break, so this allows one line: the failed calls are not
  // written later.
  expect(readFileSync(join(inTheWay, 'server.log'), 'utf8')).toMatch(/^.*"last".*\n$/);
  rmSync(folder, { recursive: true });
});
