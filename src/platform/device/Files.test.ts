/*
 * Runs the files service on its in-memory form and pins down the rules that callers rely on: which
 * paths are refused, how folders and databases go together, and what a download leaves behind. The
 * databases are played by two variables that the fake folder reads when it is called, so a test
 * can set them after the set-up. One test covers toBase64 alone, without the service.
 */
import { beforeEach, expect, test } from 'vitest';
import { type MemoryFiles, memoryFiles } from '#platform/device/memory/memoryFiles.ts';
import { toBase64 } from './Files.ts';

let databases: string[];
/**
 * The path of the one database that refuses to be removed; null lets all of them go.
 */
let openDatabase: string | null;
let files: MemoryFiles;

// Everything is made anew for each test, so no file, download or database carries over.
beforeEach(() => {
  databases = [];
  openDatabase = null;
  files = memoryFiles({
    databasePaths: async () => databases,
    async removeDatabase(path) {
      // Thrown before the list is changed, so a refused database is still listed.
      if (path === openDatabase) throw new Error('in use');
      databases = databases.filter((database) => database !== path);
    },
  });
});

// Covers the empty path, the bare root, a relative path, dot segments, a doubled or trailing
// slash, and a backslash.
test.each([
  '',
  '/',
  'documents/a',
  '/documents/../a',
  '/documents/./a',
  '/documents//a',
  '/documents/',
  '/a\\b',
])('the path %j is refused', async (path) => {
  // Writing, removing and downloading must each refuse the path. The download's address is not
  // registered, so the expected message also shows that the path is checked before anything is
  // fetched.
  await expect(files.writeText(path, 'x')).rejects.toThrow('Not a path');
  await expect(files.remove(path)).rejects.toThrow('Not a path');
  await expect(files.download('http://localhost/x', path)).rejects.toThrow('Not a path');
});

test('texts are written and listed', async () => {
  await files.writeText('/documents/logs/a.txt', '周五');
  await files.writeText('/documents/logs/b.txt', 'b');
  expect(await files.readText('/documents/logs/a.txt')).toBe('周五');
  expect(await files.list('/documents/logs')).toEqual(['a.txt', 'b.txt']);
  // A missing folder is an error and not an empty list, so a caller has to be ready for the
  // rejection.
  await expect(files.list('/documents/other')).rejects.toThrow('no folder');
  await expect(files.readText('/documents/logs/c.txt')).rejects.toThrow('no file');
});

test('Base64 keeps every byte, also of large files', () => {
  // The length is 3 times 66,667, so the text has 266,668 characters and no padding. The values
  // run through 0 to 255 again and again, which covers each byte value.
  const bytes = Uint8Array.from({ length: 200_001 }, (_, at) => at % 256);
  expect(toBase64(bytes)).toBe(Buffer.from(bytes).toString('base64'));
});

// The names u1 and u10 are chosen because one begins with the other: a comparison by bare prefix
// would take the second user's database too.
test('a folder takes the databases under it along, and no others', async () => {
  databases = ['/documents/db/u1/a.realm', '/documents/db/u10/a.realm'];
  await files.writeText('/documents/db/u1/note.txt', 'x');
  // No file was written under u10. The database alone makes the folder exist and appear in the
  // list.
  expect(await files.exists('/documents/db/u10')).toBe(true);
  expect(await files.list('/documents/db')).toEqual(['u1', 'u10']);

  await files.remove('/documents/db/u1');
  expect(databases).toEqual(['/documents/db/u10/a.realm']);
  expect(await files.exists('/documents/db/u1')).toBe(false);
});

test('a folder with an open database stays whole', async () => {
  databases = ['/documents/db/u1/a.realm'];
  openDatabase = '/documents/db/u1/a.realm';
  await files.writeText('/documents/db/u1/note.txt', 'x');
  // The refusal has to reach the caller, and the note must still be readable afterwards: the files
  // may not go before the databases have.
  await expect(files.remove('/documents/db/u1')).rejects.toThrow('in use');
  expect(await files.readText('/documents/db/u1/note.txt')).toBe('x');
});

test('only a successful download leaves a file', async () => {
  files.downloads.set('http://localhost/a', { statusCode: 200, text: 'a' });
  files.downloads.set('http://localhost/b', { statusCode: 404, text: 'no' });
  expect(await files.download('http://localhost/a', '/caches/a')).toEqual({ statusCode: 200 });
  // A 404 resolves with its status code and does not reject, so callers must look at the code.
  expect(await files.download('http://localhost/b', '/caches/b')).toEqual({ statusCode: 404 });
  // An address with no registered answer plays a failed connection, and only that rejects.
  await expect(files.download('http://localhost/c', '/caches/c')).rejects.toThrow('Failed to fetch');
  // One listing shows that neither the 404 nor the failed connection left a file.
  expect(await files.list('/caches')).toEqual(['a']);
});
