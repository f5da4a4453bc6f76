// `npm run dev`: the app with live reload, and behind it the server, which starts anew when its files change.
import { spawn } from 'node:child_process';
import { createServer } from 'vite';
import { readSettings } from '../server/settings.ts';

const { port } = readSettings(process.env);
const serverPort = port + 1;
const server = spawn(process.execPath, ['--watch', '--watch-preserve-output', 'server/main.ts'], {
  stdio: 'inherit',
  env: { ...process.env, KESTOVA_PORT: String(serverPort), KESTOVA_TEST: '1' },
});
const app = await createServer({
  server: { port, strictPort: true, proxy: { '/api': `http://localhost:${serverPort}` } },
});
await app.listen();
app.printUrls();

async function stop(): Promise<void> {
  server.kill('SIGTERM');
  await app.close();
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => void stop());
