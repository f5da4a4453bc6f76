// Builds the test page of the reminders, with the app's service worker, into a folder of its own.
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';

/** Gives back the folder; who asks for it removes it. */
export async function buildRemindersPage(): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), 'kestova-reminders-'));
  await build({
    root: import.meta.dirname,
    publicDir: join(import.meta.dirname, '..', '..', '..', 'public'),
    configFile: false,
    logLevel: 'warn',
    build: { outDir, emptyOutDir: true, target: 'es2023' },
  });
  return outDir;
}
