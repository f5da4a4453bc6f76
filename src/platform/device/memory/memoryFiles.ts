// Files that live as long as the test. Downloads answer what the test has prepared.
import { type DatabaseFolder, type Files, filesOnTree, type FileTree } from '#platform/device/Files.ts';

export interface MemoryFiles extends Files {
  /** What the network holds, by address; any other address fails as a lost connection does. */
  readonly downloads: Map<string, { statusCode: number; text: string }>;
}

export function memoryFiles(databases: DatabaseFolder): MemoryFiles {
  const downloads: MemoryFiles['downloads'] = new Map();
  const fetch = async (url: string) => {
    const answer = downloads.get(url);
    if (!answer) throw new TypeError('Failed to fetch');
    return new Response(answer.text, { status: answer.statusCode });
  };
  return { ...filesOnTree({ tree: memoryFileTree(), databases, fetch }), downloads };
}

type Folder = Map<string, Folder | Blob>;

function memoryFileTree(): FileTree {
  const root: Folder = new Map();

  function find(parts: string[]): Folder | Blob | undefined {
    let entry: Folder | Blob | undefined = root;
    for (const part of parts) entry = entry instanceof Map ? entry.get(part) : undefined;
    return entry;
  }

  function makeFolder(parts: string[]): Folder {
    let folder = root;
    for (const part of parts) {
      const next = folder.get(part) ?? new Map<string, Folder | Blob>();
      if (!(next instanceof Map)) throw new Error(`${part} is a file, not a folder`);
      folder.set(part, next);
      folder = next;
    }
    return folder;
  }

  function readFile(parts: string[]): Blob {
    const entry = find(parts);
    if (entry instanceof Blob) return entry;
    throw new Error(`There is no file /${parts.join('/')}`);
  }

  function writeFile(parts: string[], content: Blob) {
    if (find(parts) instanceof Map) throw new Error(`/${parts.join('/')} is a folder`);
    makeFolder(parts.slice(0, -1)).set(parts.at(-1)!, content);
  }

  return {
    async getKind(parts) {
      const entry = find(parts);
      if (!entry) return null;
      return entry instanceof Map ? 'folder' : 'file';
    },
    makeFolder: async (parts) => void makeFolder(parts),
    list: async (parts) => {
      const entry = find(parts);
      return entry instanceof Map ? [...entry.keys()] : [];
    },
    read: async (parts) => readFile(parts),
    write: async (parts, content) => writeFile(parts, content),
    async remove(parts) {
      const folder = find(parts.slice(0, -1));
      if (folder instanceof Map) folder.delete(parts.at(-1)!);
    },
  };
}
