// A Chromium of our own that can be killed as a phone kills an app: at once, with all its processes.
import { type ChildProcess, spawn } from 'node:child_process';
import { chromium, type Page } from '@playwright/test';
import { findChromium } from '../../scripts/findChromium.ts';

export class KillableChromium {
  readonly page: Page;
  readonly #process: ChildProcess;

  private constructor(process: ChildProcess, page: Page) {
    this.#process = process;
    this.page = page;
  }

  /** The profile folder keeps the data from one start to the next. */
  static async start(profile: string): Promise<KillableChromium> {
    const command = findChromium();
    if (!command) throw new Error('no Chromium was found; the setting CHROMIUM_PATH names one');
    const options = [
      '--headless',
      '--no-sandbox',
      '--disable-gpu',
      '--disable-background-networking',
      '--remote-debugging-port=0',
      `--user-data-dir=${profile}`,
      'about:blank',
    ];
    const child = spawn(command, options, { detached: true, stdio: ['ignore', 'ignore', 'pipe'] });
    process.on('exit', () => killGroup(child));
    const browser = await chromium.connectOverCDP(await debuggingAddress(child));
    return new KillableChromium(child, browser.contexts()[0]!.pages()[0]!);
  }

  async kill(): Promise<void> {
    const isGone = new Promise((resolve) => this.#process.once('exit', resolve));
    killGroup(this.#process);
    await isGone;
  }
}

/** With all the processes that it started. */
function killGroup({ pid, exitCode, signalCode }: ChildProcess): void {
  if (pid !== undefined && exitCode === null && signalCode === null) process.kill(-pid, 'SIGKILL');
}

function debuggingAddress(child: ChildProcess): Promise<string> {
  return new Promise((resolve, reject) => {
    let output = '';
    child.stderr!.on('data', (text: Buffer) => {
      output += text.toString();
      const address = /ws:\/\/\S+/.exec(output)?.[0];
      if (address) resolve(address);
    });
    child.once('exit', () => reject(new Error(`Chromium ended at once:\n${output}`)));
  });
}
