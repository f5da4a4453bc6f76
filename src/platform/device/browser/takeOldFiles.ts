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
    console.warn('旧版本的部分文件未能迁移', error);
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
    // Each is kept before it goes.
    if (entry.kind === 'directory') await empty(entry, parts, take);
    // Read into memory: a database would only remember where the file lay.
    else await take(parts, new Blob([await (await entry.getFile()).arrayBuffer()]));
    await folder.removeEntry(entry.name);
  }
}
