// The next version of the app, for tests of what happens to an open window.
import { cpSync, globSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { writeFileHashes } from '../../scripts/offlineFiles.ts';

/** A copy of the build with another title, whose script has another name. */
export function makeNextVersion(folder: string): void {
  cpSync('dist', folder, { recursive: true });
  const [script] = globSync('assets/index-*.js', { cwd: folder });
  renameSync(join(folder, script!), join(folder, 'assets/next.js'));
  for (const name of ['index.html', 'sw-files.js']) {
    const text = readFileSync(join(folder, name), 'utf8')
      .replace(script!, 'assets/next.js')
      .replace('<title>Kestova', '<title>Next')
      .replace(/appVersion = '\w+'/, "appVersion = 'next'");
    writeFileSync(join(folder, name), text);
  }
  writeFileHashes(folder);
}
