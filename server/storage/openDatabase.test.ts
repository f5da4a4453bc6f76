import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { migrations } from './migrations.ts';
import { openDatabase } from './openDatabase.ts';
import { RecordStore } from './RecordStore.ts';

const OWNER = 'a'.repeat(24);
const user = { _id: OWNER, name: '游客' };

let folder: string;
let older: DatabaseSync;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kestova-migrations-'));
  older = new DatabaseSync(join(folder, 'kestova.sqlite'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('the records of the first version are still sent', () => {
  older.exec(`${migrations[0]}; PRAGMA user_version = 1`);
  older
    .prepare('INSERT INTO records (model, id, owner, json) VALUES (?, ?, ?, ?)')
    .run('User', OWNER, OWNER, JSON.stringify(user));
  older.close();

  const database = openDatabase(folder);
  const { changes } = new RecordStore(database, Date.now);
  const sent = [...changes.read({ scopes: [OWNER], model: 'User', after: { stamp: 0, id: '' } })];
  expect(sent.map(({ json }) => JSON.parse(json) as unknown)).toEqual([user]);
  database.close();
});

test('what a newer version wrote is left alone', () => {
  older.exec(`PRAGMA user_version = ${migrations.length + 1}`);
  older.close();
  expect(() => openDatabase(folder)).toThrow('newer version');
});
