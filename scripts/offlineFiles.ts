// Tells the service worker which files a build consists of.
import { createHash } from 'node:crypto';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join, sep } from 'node:path';
import type { Plugin } from 'vite';

/** The browser keeps the worker's own files itself. */
const isWorkerFile = (name: string) => /^sw[-.]/.test(name);

export function offlineFiles(): Plugin {
  return {
    name: 'kestova-offline-files',
    apply: 'build',
    writeBundle({ dir }) {
      const folder = dir!;
      const files = globSync('**/[!.]*', { cwd: folder })
        .filter((name) => statSync(join(folder, name)).isFile() && !isWorkerFile(name))
        .map((name) => name.split(sep).join('/'))
        .toSorted();
      const hash = createHash('sha256');
      for (const file of files) hash.update(`${file}\0`).update(readFileSync(join(folder, file)));
      const version = hash.digest('hex').slice(0, 16);
      const script = `self.appVersion = '${version}';\nself.appFiles = ${JSON.stringify(files)};\n`;
      writeFileSync(join(folder, 'sw-files.js'), script);
    },
  };
}
