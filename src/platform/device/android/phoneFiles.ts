// The phone's own files: the system may clear a page's storage when space runs out.
import { type FileTree, toBase64 } from '#platform/device/Files.ts';
import { breather } from './breather.ts';

/** The page waits for each call, so reading and writing are requests. Those have no body, which is handed over before. */
export interface FilesBridge {
  /** One more piece of what a request names. */
  handOver(name: string, base64: string): void;
  kind(path: string): 'file' | 'folder' | null | undefined;
  /** JSON. */
  list(path: string): string | null | undefined;
  makeFolder(path: string): void;
  remove(path: string): void;
}

export interface PhoneFiles extends FileTree {
  /** null: there is none. */
  findText(parts: string[]): Promise<string | null>;
  /** Texts never become a `Blob` on the way: browsers may keep those on the disk, which can be full. */
  write(parts: string[], content: Blob | string): Promise<void>;
  append(parts: string[], content: Blob | string): Promise<void>;
}

/** Bytes that are handed over at a time, so that the page moves on meanwhile. */
const PIECE = 96 * 1024;

export const addressOf = (parts: string[]) => `/own/${parts.map(encodeURIComponent).join('/')}`;

async function find(parts: string[]): Promise<Response | null> {
  const answer = await fetch(addressOf(parts));
  if (answer.status === 404) return null;
  if (!answer.ok) throw new Error(`The phone can't read ${parts.join('/')}`);
  return answer;
}

export function phoneFiles(bridge: FilesBridge): PhoneFiles {
  async function put(parts: string[], action: 'write' | 'append', content: Blob | string): Promise<void> {
    const name = crypto.randomUUID();
    const bytes =
      typeof content === 'string'
        ? new TextEncoder().encode(content)
        : new Uint8Array(await content.arrayBuffer());
    const breathe = breather();
    let at = 0;
    do {
      bridge.handOver(name, toBase64(bytes.subarray(at, at + PIECE)));
      at += PIECE;
      // The pieces are joined in this order.
      await breathe();
    } while (at < bytes.length);
    const answer = await fetch(`${addressOf(parts)}?${action}=${name}`);
    if (!answer.ok) throw new Error(`The phone can't write ${parts.join('/')}; it may be full`);
  }

  return {
    async findText(parts) {
      const answer = await find(parts);
      // A third faster than its own `text()`, and the app's start waits for this.
      return answer && new TextDecoder().decode(await answer.arrayBuffer());
    },
    async read(parts) {
      const answer = await find(parts);
      if (!answer) throw new Error(`There is no file /${parts.join('/')}`);
      return answer.blob();
    },
    write: (parts, content) => put(parts, 'write', content),
    append: (parts, content) => put(parts, 'append', content),
    getKind: async (parts) => bridge.kind(parts.join('/')) ?? null,
    makeFolder: async (parts) => bridge.makeFolder(parts.join('/')),
    list: async (parts) => JSON.parse(bridge.list(parts.join('/')) ?? '[]') as string[],
    remove: async (parts) => bridge.remove(parts.join('/')),
  };
}
