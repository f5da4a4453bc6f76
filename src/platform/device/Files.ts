// The app's private files. Paths are absolute, with "/" between their parts, and clean: no empty part, no "..", no "/" at
// the end. Databases live at paths too: a folder that holds one exists. Writing makes the folders above a file.

interface DownloadResult {
  /** HTTP status; only 2xx leaves a file. */
  statusCode: number;
}

export interface Files {
  readonly documentsFolder: string;
  readonly cachesFolder: string;
  exists(path: string): Promise<boolean>;
  makeFolder(path: string): Promise<void>;
  /** Names of the files and folders directly in the folder. */
  list(folder: string): Promise<string[]>;
  readText(path: string): Promise<string>;
  /** Costs nothing until its content is used. */
  readBlob(path: string): Promise<Blob>;
  writeText(path: string, text: string): Promise<void>;
  writeBlob(path: string, content: Blob): Promise<void>;
  /** A folder goes with all that is under it, databases included; rejects while one of them is open. Nothing there: fine. */
  remove(path: string): Promise<void>;
  download(url: string, toPath: string): Promise<DownloadResult>;
  /** An address that an image element can show, valid while this window lives and the file stays as it is. */
  toUrl(path: string): Promise<string>;
}

/** What a store of files must offer; `filesOnTree` makes the files service of it. */
export interface FileTree {
  getKind(parts: string[]): Promise<'file' | 'folder' | null>;
  makeFolder(parts: string[]): Promise<void>;
  list(parts: string[]): Promise<string[]>;
  read(parts: string[]): Promise<Blob>;
  /** Makes the folders above the file. A write that fails leaves the old content. */
  write(parts: string[], content: Blob): Promise<void>;
  /** A folder goes with all that is under it. Nothing there: fine. */
  remove(parts: string[]): Promise<void>;
}

/** Databases live beside the tree, but under paths of their own, and go with their folders. */
export interface DatabaseFolder {
  databasePaths(): Promise<string[]>;
  removeDatabase(path: string): Promise<void>;
}

/** The names between the slashes; throws on a path that isn't clean. */
function splitPath(path: string): string[] {
  const [start, ...parts] = path.split('/');
  const isClean = start === '' && parts.length > 0 && parts.every((part) => !/^\.{0,2}$|[\\\0]/.test(part));
  if (!isClean) throw new Error(`Not a path inside the app's files: ${JSON.stringify(path)}`);
  return parts;
}

const isAtOrUnder = (path: string, folder: string) => path === folder || path.startsWith(`${folder}/`);

interface Surroundings {
  tree: FileTree;
  databases: DatabaseFolder;
  fetch: (url: string) => Promise<Response>;
}

/** The files service over any tree of files: path checks, encodings, databases under their folders, downloads. */
export function filesOnTree({ tree, databases, fetch }: Surroundings): Files {
  const urls = new Map<string, string>();

  function forgetUrls(changed: string) {
    for (const [path, url] of urls) {
      if (!isAtOrUnder(path, changed)) continue;
      URL.revokeObjectURL(url);
      urls.delete(path);
    }
  }

  async function write(path: string, content: Blob) {
    await tree.write(splitPath(path), content);
    forgetUrls(path);
  }

  async function databasesUnder(path: string) {
    return (await databases.databasePaths()).filter((database) => isAtOrUnder(database, path));
  }

  async function list(folder: string) {
    const parts = splitPath(folder);
    const isFolder = (await tree.getKind(parts)) === 'folder';
    const databaseNames = (await databasesUnder(folder)).flatMap(
      (path) => splitPath(path)[parts.length] ?? [],
    );
    if (!isFolder && databaseNames.length === 0) throw new Error(`There is no folder ${folder}`);
    return [...new Set([...(isFolder ? await tree.list(parts) : []), ...databaseNames])];
  }

  async function remove(path: string) {
    const parts = splitPath(path);
    // Databases first: one that is still open refuses to go, and the folder must then stay whole.
    for (const database of await databasesUnder(path)) await databases.removeDatabase(database);
    // Without a look at it: browsers free no room while the page still has what it has read of a file.
    await tree.remove(parts);
    forgetUrls(path);
  }

  async function download(url: string, toPath: string) {
    splitPath(toPath);
    const response = await fetch(url);
    if (response.ok) await write(toPath, await response.blob());
    return { statusCode: response.status };
  }

  async function toUrl(path: string) {
    const known = urls.get(path);
    if (known) return known;
    const url = URL.createObjectURL(await tree.read(splitPath(path)));
    urls.set(path, url);
    return url;
  }

  return {
    documentsFolder: '/documents',
    cachesFolder: '/caches',
    exists: async (path) =>
      (await tree.getKind(splitPath(path))) !== null || (await databasesUnder(path)).length > 0,
    makeFolder: async (path) => tree.makeFolder(splitPath(path)),
    list,
    readText: async (path) => (await tree.read(splitPath(path))).text(),
    readBlob: async (path) => tree.read(splitPath(path)),
    writeText: (path, text) => write(path, new Blob([text])),
    writeBlob: write,
    remove,
    download,
    toUrl,
  };
}

/** Browsers have it since 2025. */
type Encodable = Uint8Array & { toBase64?: () => string };

export function toBase64(bytes: Encodable): string {
  // Many times faster than the rest.
  if (bytes.toBase64) return bytes.toBase64();
  // In pieces, because a call takes only so many arguments.
  let binary = '';
  for (let at = 0; at < bytes.length; at += 0x2000) {
    binary += String.fromCharCode(...bytes.subarray(at, at + 0x2000));
  }
  return btoa(binary);
}
