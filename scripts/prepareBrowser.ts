// The browser tests need a Chromium and a Chinese font. Root on Debian gets them installed; anybody else is told how.
import { spawnSync } from 'node:child_process';
import { findChromium } from './findChromium.ts';

/** Only Linux comes without one, as far as we know. */
function hasChineseFont(): boolean {
  if (process.platform !== 'linux') return true;
  const { stdout } = spawnSync('fc-list', [':lang=zh', 'family'], { encoding: 'utf8' });
  return Boolean(stdout?.trim());
}

function missingPackages(): string[] {
  return [
    ...(findChromium() ? [] : ['chromium']),
    ...(hasChineseFont() ? [] : ['fonts-noto-cjk', 'fontconfig']),
  ];
}

function aptGet(...args: string[]): void {
  spawnSync('apt-get', ['-qq', ...args], {
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  });
}

/** What the person has to do before browser tests can run, or undefined when nothing is missing. */
export function prepareBrowser(): string | undefined {
  if (process.env.CHROMIUM_PATH && !findChromium()) {
    return `CHROMIUM_PATH names no program that can run: ${process.env.CHROMIUM_PATH}`;
  }
  const packages = missingPackages();
  if (packages.length === 0) return undefined;

  if (process.getuid?.() === 0) {
    console.log(`Installing ${packages.join(', ')} …`);
    aptGet('update');
    aptGet('install', '--yes', '--no-install-recommends', ...packages);
    if (missingPackages().length === 0) return undefined;
  }
  return [
    `The browser tests need ${missingPackages().join(', ')}.`,
    `On Debian or Ubuntu: sudo apt-get install ${missingPackages().join(' ')}.`,
    'A Chromium in an unusual place is named by the setting CHROMIUM_PATH.',
  ].join(' ');
}
