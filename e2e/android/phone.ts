// The `test` of the Android package: the app runs in Chromium as in the package's window, and the package's own classes answer it in
// Java. A test plays the system and the user's hands on the phone.
import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { BrowserContext, Page, Route } from '@playwright/test';
import { javaOptions } from '../../scripts/android/compileTests.ts';
import { preparePage } from '../../scripts/android/preparePage.ts';
import { buildPage } from '../tools/buildPage.ts';
import { expect, test as base } from '../test.ts';

const ORIGIN = 'https://app.kestova.invalid';

interface Answer {
  value: unknown;
  error?: string;
}

interface PhoneSettings {
  server: string;
  /** The folder of the built app. */
  assets: string;
  /** The folder of what the app keeps; a phone that starts again finds it there. */
  files: string;
}

export class Phone {
  readonly settings: PhoneSettings;
  #java: ChildProcess | undefined;
  #address = '';

  constructor(settings: PhoneSettings) {
    this.settings = settings;
  }

  async start(): Promise<void> {
    const properties = Object.entries(this.settings).map(([name, value]) => `-D${name}=${value}`);
    const java = spawn('java', [...properties, ...javaOptions, 'app.kestova.Phone'], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    this.#java = java;
    const port = await new Promise<string>((resolve, reject) => {
      createInterface(java.stdout).once('line', resolve);
      java.once('exit', () => reject(new Error('The phone did not start.')));
    });
    this.#address = `http://127.0.0.1:${port}`;
  }

  /** As if its battery were taken out. */
  async stop(): Promise<void> {
    const java = this.#java;
    if (!java) return;
    this.#java = undefined;
    const ended = new Promise((resolve) => java.once('exit', resolve));
    java.kill('SIGKILL');
    await ended;
  }

  async #post(path: string, values: unknown): Promise<Answer> {
    const answer = await fetch(this.#address + path, { method: 'POST', body: JSON.stringify(values) });
    return (await answer.json()) as Answer;
  }

  /**
   * What the system or the user does with the phone, see `Phone.java`. Runs what the window then wants from its page; null: the app is
   * closed.
   */
  async does<T = unknown>(page: Page | null, action: string, ...values: unknown[]): Promise<T> {
    const { value, error } = await this.#post(`/do/${action}`, values);
    if (error) throw new Error(`${action}: ${error}`);
    if (!page) return value as T;
    const { value: scripts } = await this.#post('/do/scripts', []);
    const answers: string[] = [];
    for (const script of scripts as string[]) {
      // In order, as a WebView does.
      answers.push(JSON.stringify(await page.evaluate(script)) ?? 'null');
    }
    if (answers.length > 0) await this.#post('/do/answers', answers);
    return value as T;
  }

  async #answer(route: Route): Promise<void> {
    const { pathname, href } = new URL(route.request().url());
    if (pathname.startsWith('/bridge/')) {
      const values: unknown = JSON.parse(route.request().postData()!);
      await route.fulfill({ json: await this.#post(pathname.replace('bridge', 'call'), values) });
      return;
    }
    const file = await fetch(`${this.#address}/file?${href}`);
    const body = Buffer.from(await file.arrayBuffer());
    await route.fulfill({ status: file.status, headers: Object.fromEntries(file.headers), body });
  }

  /** Pages of the context become the window of this phone. */
  async connect(context: BrowserContext): Promise<void> {
    await context.route(`${ORIGIN}/**`, async (route) => {
      // Nobody answers while the phone is off.
      await this.#answer(route).catch(() => route.abort());
    });
    await context.addInitScript(() => {
      // WebViews have none.
      delete (globalThis as { Notification?: unknown }).Notification;
      // In an old window, tests can take over no other way to the files.
      Object.assign(HTMLInputElement.prototype, {
        showPicker(this: HTMLInputElement) {
          this.click();
        },
      });
      for (const bridge of [
        'kestovaSystem',
        'kestovaFiles',
        'kestovaPictures',
        'kestovaReminders',
        'kestovaWidgets',
      ]) {
        const call = (name: string, values: unknown[]) => {
          // The page waits for it, as on a phone. Left or reloaded meanwhile, it would hang: close it and open another one.
          const request = new XMLHttpRequest();
          request.open('POST', `/bridge/${bridge}.${name}`, false);
          request.send(JSON.stringify(values));
          const { value, error } = JSON.parse(request.responseText) as Answer;
          if (error) throw new Error(error);
          return value;
        };
        const get =
          (_: object, name: string) =>
          (...values: unknown[]) =>
            call(name, values);
        Object.assign(globalThis, { [bridge]: new Proxy({}, { get }) });
      }
    });
  }
}

export const test = base.extend<{ phone: Phone }, { assets: string }>({
  assets: [
    async ({ server }, provide) => {
      const folder = await buildPage('app');
      preparePage(folder, new URL(server.url).origin);
      await provide(folder);
      rmSync(folder, { recursive: true });
    },
    { scope: 'worker' },
  ],
  baseURL: ORIGIN,
  phone: [
    async ({ context, server, assets }, provide) => {
      const files = mkdtempSync(join(tmpdir(), 'kestova-phone-'));
      const phone = new Phone({ server: new URL(server.url).origin, assets, files });
      await phone.start();
      await phone.connect(context);
      await provide(phone);
      await phone.stop();
      rmSync(files, { recursive: true });
    },
    { auto: true },
  ],
});

export { expect };
