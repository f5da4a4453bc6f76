// A window of 2023, as phones without updates have it: a Chromium that npm has for x64 machines. Only tests need it, and it is
// large, so it is no package of the project.
import { createReadStream, createWriteStream, existsSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { createBrotliDecompress } from 'node:zlib';
import { run } from './run.ts';

/** The app opens from 111 on. Of that one, npm has only a version from before its release, which lacks `color-mix`. */
const VERSION = '112.0.2';
const program = resolve(`android/build/chromium-${VERSION}`);

/** The program; undefined where it isn't there. */
export const findOldWindow = (): string | undefined => (existsSync(program) ? program : undefined);

/** `android/build` is there by then. */
export async function prepareOldWindow(): Promise<void> {
  if (findOldWindow()) return;
  if (process.arch !== 'x64') {
    console.log('Not tested in an old window: there is none for this kind of machine.');
    return;
  }
  console.log(`Fetching Chromium ${VERSION} …`);
  const folder = mkdtempSync('android/build/chromium-');
  try {
    const [{ filename }] = JSON.parse(
      run('npm', ['pack', `@sparticuz/chromium@${VERSION}`, '--json'], { in: folder }),
    ) as [{ filename: string }];
    run('tar', ['-xf', filename], { in: folder });
    const unpacked = join(folder, 'chromium');
    await pipeline(
      createReadStream(join(folder, 'package/bin/chromium.br')),
      createBrotliDecompress(),
      createWriteStream(unpacked, { mode: 0o755 }),
    );
    renameSync(unpacked, program);
  } finally {
    rmSync(folder, { recursive: true });
  }
}
