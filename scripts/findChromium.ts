// The browser tests need a Chromium and a Chinese font, and use WebKit where it is: how they get onto this machine.
import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { installPackages } from './debianPackages.ts';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const applications = [
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
];

function canRun(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The setting CHROMIUM_PATH, else the first one found where systems put it. */
export function findChromium(): string | undefined {
  const chosen = process.env.CHROMIUM_PATH;
  if (chosen) return canRun(chosen) ? chosen : undefined;
  const folders = (process.env.PATH ?? '').split(delimiter);
  return [...folders.flatMap((folder) => names.map((name) => join(folder, name))), ...applications].find(
    canRun,
  );
}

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

/** For the one test in WebKit, which is left out without them. */
const missingForWebKit = () =>
  ['WebKitWebDriver', 'Xvfb'].every((program) => canRun(join('/usr/bin', program)))
    ? []
    : ['webkit2gtk-driver', 'xvfb'];

/**
 * Root on Debian gets what is missing installed; anybody else is told how. Gives what the person has to do before browser tests
 * can run, or undefined when nothing is missing.
 */
export function prepareBrowser(): string | undefined {
  if (process.env.CHROMIUM_PATH && !findChromium()) {
    return `CHROMIUM_PATH names no program that can run: ${process.env.CHROMIUM_PATH}`;
  }
  // Apart: a system that has no such WebKit installs the others all the same.
  for (const packages of [missingPackages(), missingForWebKit()]) {
    if (packages.length > 0) installPackages(packages);
  }
  if (missingPackages().length === 0) return undefined;
  return [
    `The browser tests need ${missingPackages().join(', ')}.`,
    `On Debian or Ubuntu: sudo apt-get install ${missingPackages().join(' ')}.`,
    'A Chromium in an unusual place is named by the setting CHROMIUM_PATH.',
  ].join(' ');
}
