// Builds a test page into a folder of its own, with the service worker and sounds of the app.
import react from '@vitejs/plugin-react';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { buildTarget } from '../../scripts/browsers/buildTarget.ts';
import { fillIns } from '../../scripts/browsers/fillIns.ts';
import { startChunks } from '../../scripts/startChunks.ts';

/** Opens developer mode on the About page of test pages. */
export const TAP_CODE = 'TTBBLRLR';

/** `name` is a folder in `e2e/pages`. Gives back the folder of the result; who asks for it removes it. */
export async function buildPage(name: string): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), `kestova-${name}-`));
  await build({
    root: join(import.meta.dirname, '..', 'pages', name),
    publicDir: join(import.meta.dirname, '..', '..', 'public'),
    configFile: false,
    plugins: [react(), fillIns()],
    define: { 'import.meta.env.DEVELOPER_TAP_CODE': JSON.stringify(TAP_CODE) },
    logLevel: 'warn',
    // Nobody waits for a test page over a slow line.
    build: {
      outDir,
      emptyOutDir: true,
      target: buildTarget,
      chunkSizeWarningLimit: Infinity,
      rolldownOptions: { output: startChunks },
    },
  });
  return outDir;
}
