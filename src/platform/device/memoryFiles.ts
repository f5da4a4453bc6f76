// Files that live as long as the test. Downloads answer what the test has prepared.
import type { Files } from './Files.ts';
import { filesOnTree } from './filesOnTree.ts';
import type { DatabaseFolder } from './FileTree.ts';
import { memoryFileTree } from './memoryFileTree.ts';

export interface MemoryFiles extends Files {
  /** What the network holds, by address; any other address fails as a lost connection does. */
  readonly downloads: Map<string, { statusCode: number; text: string }>;
}

const noDatabases: DatabaseFolder = {
  databasePaths: () => Promise.resolve([]),
  removeDatabase: () => Promise.resolve(),
};

export function memoryFiles(databases: DatabaseFolder = noDatabases): MemoryFiles {
  const downloads: MemoryFiles['downloads'] = new Map();
  const fetch = async (url: string) => {
    const answer = downloads.get(url);
    if (!answer) throw new TypeError('Failed to fetch');
    return new Response(answer.text, { status: answer.statusCode });
  };
  return { ...filesOnTree({ tree: memoryFileTree(), databases, fetch }), downloads };
}
