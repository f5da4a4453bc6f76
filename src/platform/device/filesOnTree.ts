// The files service over any tree of files: path checks, encodings, databases under their folders, downloads.
import { isAtOrUnder, splitPath } from './filePath.ts';
import type { Files } from './Files.ts';
import type { DatabaseFolder, FileTree } from './FileTree.ts';

interface Surroundings {
  tree: FileTree;
  databases: DatabaseFolder;
  fetch: (url: string) => Promise<Response>;
}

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
    if ((await tree.getKind(parts)) !== null) await tree.remove(parts);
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
    readBase64: async (path) => toBase64(await tree.read(splitPath(path))),
    writeText: (path, text) => write(path, new Blob([text])),
    writeBase64: async (path, base64) => write(path, fromBase64(base64)),
    async appendText(path, text) {
      await tree.append(splitPath(path), new Blob([text]));
      forgetUrls(path);
    },
    remove,
    download,
    toUrl,
  };
}

async function toBase64(content: Blob) {
  const bytes = new Uint8Array(await content.arrayBuffer());
  // In pieces, because a call takes only so many arguments.
  let binary = '';
  for (let at = 0; at < bytes.length; at += 0x8000) {
    binary += String.fromCharCode(...bytes.subarray(at, at + 0x8000));
  }
  return btoa(binary);
}

function fromBase64(base64: string) {
  return new Blob([Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))]);
}
