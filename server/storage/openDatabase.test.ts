/*
 * Checks what becomes of a database file that is already there when the server opens it: one from
 * an older or newer version, or a damaged one, and also what a full disk leads to. The raw
 * connection `older` prepares the file in a fresh folder, running migrations by hand where a test
 * needs tables. It is closed before openDatabase takes over the same file. The tests of damage and
 * of a full disk go through runProgram and compare all that it prints.
 */
import { randomBytes } from 'node:crypto';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ObjectStore } from '../objects/ObjectStore.ts';
import { runProgram } from '../StartError.ts';
import { openInFolder } from './dataFolder.ts';
import { migrations } from './migrations.ts';
import { openDatabase } from './openDatabase.ts';
import { readText } from './readText.ts';
import { RecordStore } from './RecordStore.ts';

/** Bytes. */
const PAGE = 4096;

const OWNER = 'a'.repeat(24);
const user = { _id: OWNER, name: '游客' };

let folder: string;
let older: DatabaseSync;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-migrations-'));
  older = new DatabaseSync(join(folder, 'kestova.sqlite'));
});
afterEach(() => {
  vi.restoreAllMocks();
  rmSync(folder, { recursive: true });
});

test('the records of the first version are still sent', () => {
  // user_version counts the migrations that have run, so with 1 openDatabase goes on at
  // migrations[1]. Left at 0, it would run the first one again over its own tables.
  older.exec(`${migrations[0]}; PRAGMA user_version = 1`);
  older
    .prepare('INSERT INTO records (model, id, owner, json) VALUES (?, ?, ?, ?)')
    .run('User', OWNER, OWNER, JSON.stringify(user));
  older.close();

  const { database, isNew } = openDatabase(folder);
  expect(isNew).toBe(false);
  const { changes } = new RecordStore(database, Date.now);
  const sent = [...changes.read({ scopes: [OWNER], model: 'User', after: { stamp: 0, id: '' } })];
  expect(sent.map(({ json }) => JSON.parse(readText(json)) as unknown)).toEqual([user]);
  database.close();
});

test('a file stays whole, whether an older version has stored it or this one', async () => {
  const content = randomBytes(1_200_000);
  // Only the first five migrations, so the row is stored as the objects table was then, and
  // openDatabase runs the rest over it.
  older.exec(`${migrations.slice(0, 5).join('')}; PRAGMA user_version = 5`);
  older
    .prepare('INSERT INTO objects (key, account, type, digest, content) VALUES (?, ?, ?, ?, ?)')
    .run('old', OWNER, 'image/jpeg', '', content);
  older.close();

  const { database } = openDatabase(folder);
  const objects = new ObjectStore(database);
  objects.put('new', OWNER, { type: 'image/jpeg', digest: '' }, content);
  for (const key of ['old', 'new']) {
    const streamed = Buffer.from(await new Response(objects.stream(key)).arrayBuffer());
    expect([objects.read(key).equals(content), streamed.equals(content)]).toEqual([true, true]);
    expect(objects.find(key)).toMatchObject({ type: 'image/jpeg', size: 1_200_000 });
  }
  objects.forget('old');
  expect(objects.read('old')).toHaveLength(0);
  database.close();
});

test('what a newer version wrote is left alone', () => {
  older.exec(`PRAGMA user_version = ${migrations.length + 1}`);
  older.close();
  expect(() => openDatabase(folder)).toThrow('newer version');
});

test.each([
  ['at once', 0],
  ['when its changes are read', 12],
])('a damaged file is called one, whether it shows %s', async (_, firstPage) => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  older.close();
  const { database } = openDatabase(folder);
  const changes = new RecordStore(database, Date.now);
  for (let n = 0; n < 500; n++) changes.put('User', { ...user, _id: `${n}`.padStart(24, '0') });
  // Closing the last connection moves the write-ahead log into the main file, the only one that is
  // read and damaged below.
  database.close();
  const path = join(folder, 'kestova.sqlite');
  const content = readFileSync(path);
  // From page 0 even the header is lost. From page 12 the first 12 × 4096 = 49152 bytes stay, so
  // the damage shows only later.
  writeFileSync(path, content.fill(7, firstPage * PAGE));
  await runProgram(() => {
    new RecordStore(openDatabase(folder).database, Date.now).list(OWNER, 'User');
  });
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The database is damaged/)]]);
  process.exitCode = undefined;
});

test('a full disk is called one, and not a wrong folder', async () => {
  const print = vi.spyOn(console, 'error').mockImplementation(() => {});
  // The limit holds for this connection alone, so the callback below uses `older` and ignores the
  // path it is given. One page has no room for the tables of the first migration.
  older.exec('PRAGMA max_page_count = 1');
  await runProgram(() => openInFolder(folder, 'kestova.sqlite', () => older.exec(migrations[0]!)));
  expect(print.mock.calls).toEqual([[expect.stringMatching(/^The disk .* is full/)]]);
  process.exitCode = undefined;
  older.close();
});
