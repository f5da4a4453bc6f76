// Builds the app into dist/, unless the build there already comes from the files as they are.
import { createHash } from 'node:crypto';
import {
  existsSync,
  globSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { StartError } from '../server/StartError.ts';

const output = 'dist';
const stamp = '.built-from';
const inputs = [
  'index.html',
  'vite.config.ts',
  'scripts/browsers/buildTarget.ts',
  'scripts/browsers/fillIns.ts',
  'scripts/offlineFiles.ts',
  'scripts/startChunks.ts',
  'package.json',
  'package-lock.json',
  'public/**',
  'src/**',
];

const isTest = (name: string) => name.includes('.test.');

/** What a build takes from the environment, see `src/core/settings.ts`. */
const buildSettings = () =>
  Object.entries(process.env)
    .filter(([name]) => /^(?:ABOUT_|DEVELOPER_)/.test(name))
    .map(([name, value]) => `${name}=${value}\0`)
    .toSorted()
    .join('');

function fingerprint(): string {
  const hash = createHash('sha256').update(buildSettings());
  for (const path of globSync(inputs, { exclude: isTest }).toSorted()) {
    if (statSync(path).isFile()) hash.update(`${path}\0`).update(readFileSync(path)).update('\0');
  }
  return hash.digest('hex');
}

/** Codes of a folder that is another user's, and of a disk that can only be read. */
const FORBIDDEN = ['EACCES', 'EPERM', 'EROFS'];

function explain(error: NodeJS.ErrnoException): Error {
  if (!FORBIDDEN.includes(error.code!)) return error;
  const message = `The app cannot be built: whoever starts Kestova must own its folder (${error.message}).`;
  return new StartError(message, { cause: error });
}

export async function buildApp(): Promise<void> {
  const current = fingerprint();
  const stampFile = join(output, stamp);
  if (existsSync(stampFile) && readFileSync(stampFile, 'utf8') === current) return;

  console.log('Building the app …');
  const { build } = await import('vite');
  // Built aside and then put in place at once: nobody sees half a build, and a failed one leaves the last good one.
  const fresh = join('node_modules', '.cache', 'kestova', `build-${process.pid}`);
  const old = `${fresh}-old`;
  try {
    mkdirSync(fresh, { recursive: true });
    await build({ logLevel: 'warn', build: { outDir: fresh, emptyOutDir: true } });
    writeFileSync(join(fresh, stamp), current);
    if (existsSync(output)) renameSync(output, old);
    renameSync(fresh, output);
  } catch (error) {
    throw explain(error as NodeJS.ErrnoException);
  } finally {
    rmSync(fresh, { recursive: true, force: true });
    rmSync(old, { recursive: true, force: true });
  }
}
