// Builds a script with all that it imports and serves it as a page of its own.
import { rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { build, preview } from 'vite';
import { PEERS } from './installPeers.ts';

const OUTPUT = join(import.meta.dirname, '..', 'out');
const PAGE =
  '<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,"><script type="module" src="page.js"></script>';

const peer = (name: string): string => join(PEERS, 'node_modules', name);

interface ServedPage {
  url: string;
  close(): Promise<void>;
}

export async function servePage(script: string): Promise<ServedPage> {
  // Named after the script without its folders, so viewsPage.ts goes to out/viewsPage. Scripts
  // served at the same time need different names, because each build empties its folder.
  const folder = join(OUTPUT, basename(script, '.ts'));
  await build({
    configFile: false,
    root: join(import.meta.dirname, '..', '..'),
    logLevel: 'error',
    resolve: {
      alias: { lokijs: peer('lokijs'), '@sqlite.org/sqlite-wasm': peer('@sqlite.org/sqlite-wasm') },
    },
    worker: { format: 'es' },
    build: {
      outDir: folder,
      emptyOutDir: true,
      target: 'esnext',
      chunkSizeWarningLimit: Infinity,
      rollupOptions: { input: script, output: { entryFileNames: 'page.js' } },
    },
  });
  // Written after the build, which would otherwise delete it. It loads page.js, the name that
  // entryFileNames gives the entry.
  writeFileSync(join(folder, 'index.html'), PAGE);
  // Port 0 lets the system choose a free one, so the address is known only from resolvedUrls.
  const server = await preview({
    configFile: false,
    logLevel: 'error',
    build: { outDir: folder },
    preview: { host: '127.0.0.1', port: 0 },
  });
  return {
    url: server.resolvedUrls!.local[0]!,
    async close() {
      // The folder goes last, when nothing is served from it any more.
      await server.close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
