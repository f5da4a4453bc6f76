// Before the first browser test: the app is built from the files as they are, and each test page once for all workers.
import { mkdtempSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildApp } from '../../scripts/buildApp.ts';
import { buildPage } from './buildPage.ts';

/** Workers get the environment of the process that starts them. */
const FOLDER = 'KESTOVA_TEST_PAGES';

/** `name` is a folder in `e2e/pages`. */
export const builtPage = (name: string): string => join(process.env[FOLDER]!, name);

// Playwright asks for a default export, and calls what it gives back after the last test.
// oxlint-disable-next-line import/no-default-export
export default async function buildOnce(): Promise<() => void> {
  await buildApp();
  const folder = mkdtempSync(join(tmpdir(), 'kestova-pages-'));
  process.env[FOLDER] = folder;
  await Promise.all(
    readdirSync(join(import.meta.dirname, '..', 'pages')).map(async (name) =>
      renameSync(await buildPage(name), builtPage(name)),
    ),
  );
  return () => rmSync(folder, { recursive: true });
}
