// A tree of files in the browser's private file system.
import type { FileTree } from '#platform/device/Files.ts';
import { browserWindows } from './browserWindow.ts';

async function getRoot(): Promise<FileSystemDirectoryHandle> {
  // Typed as always there, but browsers leave it out on insecure addresses.
  const storage: StorageManager | undefined = navigator.storage;
  if (!storage) throw new Error('Files can be kept only where the app is opened over HTTPS or on localhost.');
  return storage.getDirectory();
}

async function getFolder(parts: string[], options?: { create: boolean }): Promise<FileSystemDirectoryHandle> {
  let folder = await getRoot();
  for (const part of parts) folder = await folder.getDirectoryHandle(part, options);
  return folder;
}

async function getFile(parts: string[], options?: { create: boolean }): Promise<FileSystemFileHandle> {
  return (await getFolder(parts.slice(0, -1), options)).getFileHandle(parts.at(-1)!, options);
}

/** Writers take turns: two that work side by side would each start from the old content. */
function changeFile(parts: string[], change: (file: FileSystemFileHandle) => Promise<void>): Promise<void> {
  return browserWindows.inTurn(`file:${parts.join('/')}`, async () =>
    change(await getFile(parts, { create: true })),
  );
}

const hasName = (error: unknown, name: string) => error instanceof DOMException && error.name === name;

export const browserFileTree: FileTree = {
  async getKind(parts) {
    try {
      await getFile(parts);
      return 'file';
    } catch (error) {
      if (hasName(error, 'NotFoundError')) return null;
      if (!hasName(error, 'TypeMismatchError')) throw error;
    }
    // The name is taken by a folder, or a file stands where a folder above it should be.
    return getFolder(parts).then(
      () => 'folder',
      () => null,
    );
  },
  async makeFolder(parts) {
    await getFolder(parts, { create: true });
  },
  async list(parts) {
    const names: string[] = [];
    for await (const name of (await getFolder(parts)).keys()) names.push(name);
    return names;
  },
  read: async (parts) => (await getFile(parts)).getFile(),
  write: (parts, content) =>
    changeFile(parts, async (file) => {
      const writer = await file.createWritable();
      await writer.write(content);
      await writer.close();
    }),
  append: (parts, content) =>
    changeFile(parts, async (file) => {
      const { size } = await file.getFile();
      const writer = await file.createWritable({ keepExistingData: true });
      await writer.write({ type: 'write', position: size, data: content });
      await writer.close();
    }),
  async remove(parts) {
    const folder = await getFolder(parts.slice(0, -1));
    await folder.removeEntry(parts.at(-1)!, { recursive: true });
  },
};
