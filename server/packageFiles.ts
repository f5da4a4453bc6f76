// The Android package that `npm run android` has built, for phones that have no store to get it from.
import { existsSync, readFileSync } from 'node:fs';
import { open } from 'node:fs/promises';
import { join } from 'node:path';

/** The package shows the app under an address that exists nowhere else: its calls come from there, and help pages lie within it. */
export const PACKAGED_APP = 'https://app.kestova.invalid';

const files: Readonly<Record<string, { name: string; type: string }>> = {
  '/kestova.apk': { name: 'kestova.apk', type: 'application/vnd.android.package-archive' },
  // Phones ask here whether links to this server belong to the app.
  '/.well-known/assetlinks.json': { name: 'assetlinks.json', type: 'application/json' },
};

export const packagePaths = Object.keys(files);

/** Lies beside the package. */
export const PACKAGE_VERSION = 'kestova.version';

/** null: there is no package. Empty: it is of the time before its version lay beside it. */
export function packageVersion(folder: string): string | null {
  const file = join(folder, PACKAGE_VERSION);
  if (existsSync(file)) return readFileSync(file, 'utf8');
  return existsSync(join(folder, 'kestova.apk')) ? '' : null;
}

export async function answerPackageFile(folder: string, path: string): Promise<Response> {
  const { name, type } = files[path]!;
  try {
    const file = await open(join(folder, name));
    const { size } = await file.stat();
    const headers = {
      'Content-Type': type,
      'Content-Length': `${size}`,
      'Cache-Control': 'no-cache',
      'X-Content-Type-Options': 'nosniff',
    };
    return new Response(file.readableWebStream({ autoClose: true }) as ReadableStream, { headers });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
    return new Response('Not found', { status: 404 });
  }
}
