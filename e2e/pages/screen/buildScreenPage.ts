// Builds the test page of the screen layer into a folder of its own.
import react from '@vitejs/plugin-react';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';

/** Gives back the folder; who asks for it removes it. */
export async function buildScreenPage(): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), 'kestova-screen-'));
  await build({
    root: import.meta.dirname,
    configFile: false,
    plugins: [react()],
    logLevel: 'warn',
    build: { outDir, emptyOutDir: true, target: 'es2023' },
  });
  return outDir;
}
