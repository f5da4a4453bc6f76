// The built app, read once: no path of a request ever reaches the disk, and a new build doesn't pull files from under
// a running app.
import { createHash } from 'node:crypto';
import { existsSync, globSync, readFileSync, statSync } from 'node:fs';
import { extname, join, sep } from 'node:path';
import { gzipSync } from 'node:zlib';
import { getMimeType } from 'hono/utils/mime';
import { contentPolicy } from './contentPolicy.ts';

interface AppFile {
  headers: Record<string, string>;
  body: Uint8Array<ArrayBuffer>;
  /** Only where it is smaller. */
  zipped: Uint8Array<ArrayBuffer> | null;
}

const POLICY = `${contentPolicy()}; frame-ancestors 'none'`;

function readAppFile(folder: string, name: string): AppFile {
  const content = readFileSync(join(folder, name));
  const zipped = gzipSync(content);
  // Vite puts a digest into the names of the files below assets/.
  const isNamedByContent = name.startsWith('assets/');
  return {
    body: new Uint8Array(content),
    zipped: zipped.length < content.length * 0.9 ? new Uint8Array(zipped) : null,
    headers: {
      'Content-Type': getMimeType(name) ?? 'application/octet-stream',
      'Cache-Control': isNamedByContent ? 'public, max-age=31536000, immutable' : 'no-cache',
      'Content-Security-Policy': POLICY,
      'Referrer-Policy': 'no-referrer',
      'X-Content-Type-Options': 'nosniff',
      // Weak, because the zipped file goes by the same name.
      ETag: `W/"${createHash('sha256').update(content).digest('base64url')}"`,
      Vary: 'Accept-Encoding',
    },
  };
}

export class AppFiles {
  readonly #files: ReadonlyMap<string, AppFile>;

  constructor(folder: string) {
    const names = existsSync(folder)
      ? globSync('**/[!.]*', { cwd: folder }).filter((name) => statSync(join(folder, name)).isFile())
      : [];
    this.#files = new Map(
      names.map((name) => name.split(sep).join('/')).map((name) => [`/${name}`, readAppFile(folder, name)]),
    );
  }

  /** A path without an ending is a page of the app, which finds its own way from index.html. */
  answer(request: Request): Response {
    const path = new URL(request.url).pathname;
    const file = this.#files.get(path) ?? (extname(path) === '' ? this.#files.get('/index.html') : undefined);
    if (!file) return new Response('Not found', { status: 404 });

    const { headers, body, zipped } = file;
    if (request.headers.get('If-None-Match') === headers.ETag)
      return new Response(null, { status: 304, headers });
    const takesZipped = request.headers.get('Accept-Encoding')?.includes('gzip');
    return zipped && takesZipped
      ? new Response(zipped, { headers: { ...headers, 'Content-Encoding': 'gzip' } })
      : new Response(body, { headers });
  }
}
