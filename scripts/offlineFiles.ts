// Tells the service worker which files a build consists of, and what they contain.
import { createHash } from 'node:crypto';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join, sep } from 'node:path';
import type { Plugin, Rolldown } from 'vite';
import { FILL_INS } from './browsers/fillIns.ts';

type Bundle = Rolldown.OutputBundle;

/** The browser keeps the worker's own files itself. */
const isWorkerFile = (name: string) => /^sw[-.]/.test(name);

/** Only developers open these, and they have a network. No other part of the app shares a file with them. */
function developersFiles(bundle: Bundle): ReadonlySet<string> {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
  const theirs = chunks.filter(({ moduleIds }) => moduleIds.some((id) => id.includes('/src/devtools/')));
  return new Set(
    theirs.flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])]),
  );
}

const namesOf = (folder: string): string[] =>
  globSync('**/[!.]*', { cwd: folder })
    .filter((name) => statSync(join(folder, name)).isFile() && !isWorkerFile(name))
    .map((name) => name.split(sep).join('/'))
    .toSorted();

const HASHES = '\nself.fileHashes = ';

/** Whoever changes a file of a build calls it again: the worker takes no other content. */
export function writeFileHashes(folder: string): void {
  const hashOf = (name: string) =>
    `sha256-${createHash('sha256')
      .update(readFileSync(join(folder, name)))
      .digest('base64')}`;
  const hashes = Object.fromEntries(namesOf(folder).map((name) => [name, hashOf(name)]));
  const script = join(folder, 'sw-files.js');
  const [list] = readFileSync(script, 'utf8').split(HASHES);
  writeFileSync(script, `${list}${HASHES}${JSON.stringify(hashes)};`);
}

export function offlineFiles(): Plugin {
  return {
    name: 'kestova-offline-files',
    apply: 'build',
    writeBundle({ dir }, bundle) {
      const folder = dir!;
      const leftOut = developersFiles(bundle);
      const files = namesOf(folder).filter((name) => !leftOut.has(name));
      const hash = createHash('sha256');
      for (const file of files) hash.update(`${file}\0`).update(readFileSync(join(folder, file)));
      const version = hash.digest('hex').slice(0, 16);
      const script = [
        `self.appVersion = '${version}';`,
        `self.appFiles = ${JSON.stringify(files.filter((name) => name !== FILL_INS))};`,
        `if (self.isOlderBrowser) self.appFiles.push('${FILL_INS}');`,
      ].join('\n');
      writeFileSync(join(folder, 'sw-files.js'), script);
      writeFileHashes(folder);
    },
  };
}
