// The engine of Safari, as Debian has it: a window on a screen that nobody sees, led through its WebDriver.
import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { globSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import type { Readable } from 'node:stream';
import { setTimeout as sleep } from 'node:timers/promises';

const [browser] = globSync('/usr/lib/*/webkit2gtk-4.1/MiniBrowser');

/** Safari has had them for long. It could not write files before version 26, and so this one can't either. */
const AS_IN_SAFARI = ['+FileSystem', '+StorageAPI'];

async function findFreePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  await once(server, 'close');
  return port;
}

export class WebKit {
  static readonly isInstalled =
    browser !== undefined && spawnSync('which', ['WebKitWebDriver', 'Xvfb']).status === 0;

  readonly #processes: ChildProcess[] = [];
  #session = '';

  async open(url: string): Promise<void> {
    // It chooses a number that is free, and tells it once it can be used.
    const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '500x900x24'], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    });
    this.#processes.push(screen);
    const [display] = (await once(screen.stdio[3] as Readable, 'data')) as [Buffer];
    const port = await findFreePort();
    const env = { ...process.env, DISPLAY: `:${display.toString().trim()}`, GDK_BACKEND: 'x11' };
    this.#processes.push(spawn('WebKitWebDriver', [`--port=${port}`], { stdio: 'ignore', env }));

    const sessions = `http://127.0.0.1:${port}/session`;
    // Until the driver listens.
    while (!(await fetch(sessions).catch(() => null))) await sleep(50);
    const args = ['--automation', '--private', `--features=${AS_IN_SAFARI.join()}`];
    const options = { 'webkitgtk:browserOptions': { binary: browser, args } };
    const { sessionId } = await this.#post<{ sessionId: string }>(sessions, {
      capabilities: { alwaysMatch: options },
    });
    this.#session = `${sessions}/${sessionId}`;
    await this.#post(`${this.#session}/window/rect`, { width: 420, height: 880 });
    await this.#post(`${this.#session}/url`, { url });
  }

  /** In the page. It can use nothing from outside but its values, and may not wait. */
  run<T, Values extends unknown[]>(script: (...values: Values) => T, ...args: Values): Promise<T> {
    return this.#post(`${this.#session}/execute/sync`, {
      script: `return (${String(script)})(...arguments)`,
      args,
    });
  }

  async stop(): Promise<void> {
    if (this.#session) await fetch(this.#session, { method: 'DELETE' });
    for (const process of this.#processes.toReversed()) process.kill();
  }

  async #post<T>(address: string, values: unknown): Promise<T> {
    const answer = await fetch(address, { method: 'POST', body: JSON.stringify(values) });
    const { value } = (await answer.json()) as { value: T & { error?: string; message?: string } };
    if (value?.error) throw new Error(`${value.error}: ${value.message}`);
    return value;
  }
}
