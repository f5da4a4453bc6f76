// The real server on a free port, with a data folder of its own that is gone afterwards.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createServer, type Server, type ServerOptions } from '../../server/createServer.ts';
import { listen } from '../../server/listen.ts';
import { publishThemes } from '../../server/themes/publishThemes.ts';
import { fakeWeChat } from '../../server/World.ts';

export interface RunningServer extends Server {
  url: string;
  /** The last code that went to each phone number and e-mail address. */
  sentCodes: ReadonlyMap<string, string>;
  stop: () => Promise<void>;
}

/** Port 0 is any free one. */
export async function startServer(options: Partial<ServerOptions> = {}, port = 0): Promise<RunningServer> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-e2e-'));
  const sentCodes = new Map<string, string>();
  const server = createServer({
    dataFolder,
    appFolder: 'dist',
    sendCode: async ({ to, code }) => void sentCodes.set(to, code),
    exchangeWeChatCode: fakeWeChat,
    testAccountSecret: '',
    hasRateLimits: false,
    ...options,
  });
  publishThemes(server.backend);
  const { url, stop } = await listen(server, { port, host: 'localhost', certificate: null });
  return {
    ...server,
    url,
    sentCodes,
    async stop() {
      await stop();
      rmSync(dataFolder, { recursive: true });
    },
  };
}
