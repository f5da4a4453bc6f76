/*
 * Starts the server as a real process and checks it from outside, by its output, exit code and
 * files. Each test spawns a program with settings of its own, then either waits for its address
 * and stops it with a signal, or lets it fail by itself and reads its errors. The data folders lie
 * in one temporary folder that goes at the end.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { lockFolder } from './storage/dataFolder.ts';

// Each start is a process of its own, and the machine may be busy.
vi.setConfig({ testTimeout: 60_000 });

let folder: string;

beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-main-'));
  // An empty file, named below where a folder or a certificate belongs.
  writeFileSync(join(folder, 'file'), '');
});
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * `settings` come last, so a test can replace the defaults: port 0, for which the system picks a
 * free one, and a new data folder. The script's path is relative, so the tests must run from the
 * project's root.
 */
const start = (settings: NodeJS.ProcessEnv) =>
  spawn(process.execPath, ['server/main.ts'], {
    env: { ...process.env, KESTOVA_PORT: '0', KESTOVA_DATA: mkdtempSync(join(folder, 'data-')), ...settings },
  });

/** Everything that it has said until its address has come. */
async function hearAddress(program: ChildProcess): Promise<string> {
  let said = '';
  program.stdout!.on('data', (text: Buffer) => {
    said += text.toString();
  });
  // Output comes in pieces of any length. The line break in the pattern keeps half an address from
  // being taken for a whole one.
  await vi.waitFor(() => expect(said).toMatch(/http:\S+\n/), 20_000);
  return said;
}

async function finish(program: ChildProcess) {
  let errors = '';
  program.stderr!.on('data', (text: Buffer) => {
    errors += text.toString();
  });
  // "close" comes after the output streams have ended, "exit" may come before: only now is
  // `errors` complete. The code is null for a process that a signal has killed, so a 0 shows that
  // it ended by itself.
  const [code] = (await once(program, 'close')) as [number];
  return { code, errors };
}

test('told to stop, the server finishes and leaves one whole file, for its owner alone', async () => {
  const data = join(folder, 'data');
  mkdirSync(data);
  const program = start({ KESTOVA_DATA: data });
  const said = await hearAddress(program);
  const url = /http:\S+/.exec(said)![0];
  const { ok } = await fetch(`${url}/api/public/status`, { method: 'POST', body: '{}' });
  expect(ok).toBe(true);

  program.kill('SIGTERM');
  // The second signal arrives while the first is being handled and must change nothing.
  program.kill('SIGINT');
  expect(await finish(program)).toEqual({ code: 0, errors: '' });
  expect(said).toContain(`It has made a new database in "${data}"`);
  // The bits of the group and of all others: 0o600 leaves 0, but 0o644 would leave 0o044.
  expect(statSync(join(data, 'kestova.sqlite')).mode & 0o077).toBe(0);
  // SQLite removes this file when the last connection closes properly.
  expect(existsSync(join(data, 'kestova.sqlite-wal'))).toBe(false);
});

test('a start waits for the server before it to end', async () => {
  const data = mkdtempSync(join(folder, 'data-'));
  const unlock = lockFolder(data);
  const program = start({ KESTOVA_DATA: data });
  // Half of the 8 seconds for which main.ts has patience.
  setTimeout(unlock, 4000);
  await hearAddress(program);
  program.kill('SIGTERM');
  expect(await finish(program)).toEqual({ code: 0, errors: '' });
});

test('what the person can put right is said in one line', async () => {
  const inUse = mkdtempSync(join(folder, 'data-'));
  const unlock = lockFolder(inUse);
  const taken = createServer().listen(0, 'localhost');
  await once(taken, 'listening');
  const port = String((taken.address() as AddressInfo).port);
  const faults = [
    { settings: { KESTOVA_PORT: port }, says: `Port ${port} is in use` },
    { settings: { KESTOVA_HOST: '192.0.2.1' }, says: 'KESTOVA_HOST must be an address of this machine' },
    { settings: { KESTOVA_DATA: inUse }, says: 'Kestova is running already' },
    { settings: { KESTOVA_PORT: 'abc' }, says: 'KESTOVA_PORT must be a number' },
    { settings: { KESTOVA_PROXY: 'nginx' }, says: 'KESTOVA_PROXY must be an IP address' },
    { settings: { KESTOVA_DATA: join(folder, 'file') }, says: 'cannot be used' },
    { settings: { KESTOVA_CERT: 'a', KESTOVA_KEY: 'b' }, says: 'certificate or its key cannot be used' },
    { settings: { KESTOVA_AI_URL: 'localhost:11434' }, says: 'KESTOVA_AI_URL must be the address' },
    { settings: { KESTOVA_AI_URL: 'http://localhost/v1' }, says: 'KESTOVA_AI_MODEL' },
    {
      settings: { KESTOVA_CERT: join(folder, 'file'), KESTOVA_KEY: join(folder, 'file') },
      says: 'certificate or its key cannot be used',
    },
  ];
  // All at once, so the one that waits for the locked folder holds up no others. Port and lock
  // must stay taken until the last has ended.
  const results = await Promise.all(faults.map(({ settings }) => finish(start(settings))));
  taken.close();
  unlock();
  for (const [index, { code, errors }] of results.entries()) {
    expect(errors).toContain(faults[index]!.says);
    expect(errors.trim().split('\n')).toHaveLength(1);
    expect(code).toBe(1);
  }
});
