import { expect, test } from 'vitest';
import type { Entry, Storage } from '#platform/objectdb/Storage.ts';
import { VERSION } from '#platform/objectdb/storage/journal.ts';
import { toEntries } from '#platform/objectdb/storage/tables.ts';
import { phoneDatabases } from './phoneDatabases.ts';
import type { PhoneFiles } from './phoneFiles.ts';

const PATH = '/documents/db/1/tasks';

/** Of the phone's files, what databases use. `content` is that of the one database. */
function createPhone() {
  const phone = { content: '', writes: 0 };
  const files: Partial<PhoneFiles> = {
    findText: async () => phone.content || null,
    async write(_, text) {
      // Long enough for a save that doesn't wait.
      await new Promise((resolve) => setTimeout(resolve, 5));
      phone.content = text as string;
      phone.writes++;
    },
    append: async (_, text) => void (phone.content += text as string),
    list: async () => (phone.content ? [encodeURIComponent(PATH)] : []),
    remove: async () => void (phone.content = ''),
  };
  const openAs = (version?: number) => phoneDatabases(files as PhoneFiles, version);
  const databases = openAs();
  /** As the next start of the app does, perhaps of another version. */
  async function loadAll(version?: number): Promise<readonly Entry[]> {
    const storage = await openAs(version).open(PATH);
    return entriesIn(storage).finally(() => storage.close());
  }
  return { phone, databases, loadAll, openAs };
}

const entry = (ordinal: number, value: unknown): Entry => [ordinal, 'Job', { value }];

const entriesIn = async (storage: Storage) =>
  (await storage.load()).flatMap(toEntries).toSorted(([a], [b]) => a - b);

test('what was confirmed comes back, and a save that was cut off spoils nothing', async () => {
  const { phone, databases, loadAll } = createPhone();
  const first = await databases.open(PATH);
  await first.save([entry(1, '中文\n"$date"'), entry(2, { at: new Date(5) })]);
  phone.content += '\n[[1,"Job",{"value":"cut o';
  await first.save([[2, 'Job', null], entry(3, 3)]);
  await first.close();
  expect(await loadAll()).toEqual([entry(1, '中文\n"$date"'), entry(3, 3)]);
});

test('a damaged save is missed, and only that one goes', async () => {
  const { phone, databases, loadAll } = createPhone();
  const first = await databases.open(PATH);
  for (const ordinal of [1, 2, 3]) await first.save([entry(ordinal, ordinal)]);
  await first.close();
  phone.content = phone.content.replace('"value":2', '"val\0e":2');

  const second = await databases.open(PATH);
  expect([await entriesIn(second), second.hasGaps]).toEqual([[entry(1, 1), entry(3, 3)], true]);
  await second.save([entry(4, 4)]);
  await second.closeGaps!();
  await second.close();
  const third = await databases.open(PATH);
  expect([await entriesIn(third), third.hasGaps]).toEqual([[entry(1, 1), entry(3, 3), entry(4, 4)], false]);
  await third.close();
  expect(await loadAll()).toHaveLength(3);
});

test('a long file is written anew, with the saves that are made meanwhile', async () => {
  const { phone, databases, loadAll } = createPhone();
  const first = await databases.open(PATH);
  await first.save(Array.from({ length: 300 }, (_, ordinal) => entry(ordinal, { at: new Date(ordinal) })));
  for (let n = 0; n < 250; n++) await first.save([entry(n % 2, n)]);
  await first.close();

  const second = await databases.open(PATH);
  const loaded = await entriesIn(second);
  await second.save([entry(299, 'meanwhile')]);
  await second.close();
  expect(phone.writes).toBe(1);
  expect(phone.content.split('\n').length).toBeLessThan(5);
  const expected = loaded.with(299, entry(299, 'meanwhile'));
  expect(expected.slice(0, 3)).toEqual([entry(0, 248), entry(1, 249), entry(2, { at: new Date(2) })]);
  expect(await loadAll()).toEqual(expected);
});

test.each(['saved to', 'written anew'])('a package refuses a file that a newer one has %s', async (how) => {
  const { phone, databases, loadAll, openAs } = createPhone();
  const first = await databases.open(PATH);
  await first.save([entry(1, 1)]);
  await first.close();
  const newer = await openAs(VERSION + 1).open(PATH);
  await newer.load();
  await (how === 'saved to' ? newer.save([entry(2, 2)]) : newer.closeGaps!());
  await newer.close();

  const { content } = phone;
  await expect(loadAll()).rejects.toMatchObject({ name: 'VersionError' });
  expect(phone.content).toBe(content);
  expect(await loadAll(VERSION + 1)).toContainEqual(entry(1, 1));
});

test('a database is removed only once it is closed', async () => {
  const { databases } = createPhone();
  const storage = await databases.open(PATH);
  await storage.save([entry(1, 1)]);
  expect(await databases.databasePaths()).toEqual([PATH]);
  const removal = databases.removeDatabase(PATH);
  expect(await databases.databasePaths()).toEqual([PATH]);
  await storage.close();
  await removal;
  expect(await databases.databasePaths()).toEqual([]);
});
