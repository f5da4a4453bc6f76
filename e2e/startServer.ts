// The real server on a free port, with a data folder of its own that is gone afterwards.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createServer, type Server, type ServerOptions } from '../server/createServer.ts';
import { listen } from '../server/listen.ts';

export interface RunningServer extends Server {
  url: string;
  stop: () => Promise<void>;
}

export async function startServer(options: Partial<ServerOptions> = {}): Promise<RunningServer> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-e2e-'));
  const server = createServer({ dataFolder, appFolder: 'dist', ...options });
  const { url, stop } = await listen(server, { port: 0, host: 'localhost', dataFolder, certificate: null });
  return {
    ...server,
    url,
    async stop() {
      await stop();
      rmSync(dataFolder, { recursive: true });
    },
  };
}
