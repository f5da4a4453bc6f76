// Earlier versions kept the app's files in the browser's private file system, which not every browser can write.

/** Gives each to `take` and then deletes it there. */
export async function takeOldFiles(
  take: (parts: string[], content: Blob) => Promise<unknown>,
): Promise<void> {
  try {
    // Typed as always there, but browsers leave it out on insecure addresses.
    const storage: StorageManager | undefined = navigator.storage;
    const root = await storage?.getDirectory();
    if (root) await empty(root, [], take);
  } catch (error) {
    console.warn('Some files of an earlier version stay where they are.', error);
  }
}

async function empty(
  folder: FileSystemDirectoryHandle,
  path: string[],
  take: (parts: string[], content: Blob) => Promise<unknown>,
): Promise<void> {
  const entries: (FileSystemDirectoryHandle | FileSystemFileHandle)[] = [];
  for await (const entry of folder.values()) entries.push(entry);
  for (const entry of entries) {
    const parts = [...path, entry.name];
    /* oxlint-disable no-await-in-loop -- each is kept before it goes */
    if (entry.kind === 'directory') await empty(entry, parts, take);
    // Read into memory: a database would only remember where the file lay.
    else await take(parts, new Blob([await (await entry.getFile()).arrayBuffer()]));
    await folder.removeEntry(entry.name);
    /* oxlint-enable no-await-in-loop */
  }
}
