// A tree of files in a database of the browser: many browsers can't write to their private file system.
import type { DBSchema } from 'idb';
import type { FileTree } from '#platform/device/Files.ts';
import { openOnDemand } from './openOnDemand.ts';
import { takeOldFiles } from './takeOldFiles.ts';

const FILES = 'files';

interface Schema extends DBSchema {
  /** By the parts of the path. null: a folder, which may be empty. */
  files: { key: string[]; value: Blob | null };
}

const connect = openOnDemand<Schema>('kestova-files', (database) => void database.createObjectStore(FILES));

let oldFiles: Promise<void> | null = null;

async function open() {
  const database = await connect();
  await (oldFiles ??= takeOldFiles((parts, content) => database.put(FILES, content, parts)));
  return database;
}

/** Strict: a file that counts as written survives a crash of the whole device. */
const beginWriting = async () => (await open()).transaction(FILES, 'readwrite', { durability: 'strict' });

/** Of all that is in a folder: lists come after texts. */
const inside = (parts: string[]) => IDBKeyRange.bound([...parts, ''], [...parts, []]);

export const browserFileTree: FileTree = {
  async getKind(parts) {
    const database = await open();
    const entry = await database.get(FILES, parts);
    if (entry) return 'file';
    return entry === null || (await database.count(FILES, inside(parts))) > 0 ? 'folder' : null;
  },
  async makeFolder(parts) {
    const { store, done } = await beginWriting();
    if ((await store.get(parts)) === undefined) await store.put(null, parts);
    await done;
  },
  async list(parts) {
    const paths = await (await open()).getAllKeys(FILES, inside(parts));
    return [...new Set(paths.map((path) => path[parts.length]!))];
  },
  async read(parts) {
    const content = await (await open()).get(FILES, parts);
    if (!content) throw new Error(`There is no file /${parts.join('/')}`);
    return content;
  },
  async write(parts, content) {
    const { store, done } = await beginWriting();
    await Promise.all([store.put(content, parts), done]);
  },
  async remove(parts) {
    const { store, done } = await beginWriting();
    await Promise.all([store.delete(parts), store.delete(inside(parts)), done]);
  },
};
