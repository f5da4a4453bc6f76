// What a store of files must offer; `filesOnTree` makes the files service of it.

export interface FileTree {
  getKind(parts: string[]): Promise<'file' | 'folder' | null>;
  makeFolder(parts: string[]): Promise<void>;
  list(parts: string[]): Promise<string[]>;
  read(parts: string[]): Promise<Blob>;
  /** Makes the folders above the file. A write that fails leaves the old content. */
  write(parts: string[], content: Blob): Promise<void>;
  append(parts: string[], content: Blob): Promise<void>;
  /** A folder goes with all that is under it. */
  remove(parts: string[]): Promise<void>;
}

/** Databases live beside the tree, but under paths of their own, and go with their folders. */
export interface DatabaseFolder {
  databasePaths(): Promise<string[]>;
  removeDatabase(path: string): Promise<void>;
}
