// Makes a built app run as in an older browser: scripts of the page and its service worker find nothing that came later, and styles
// that came later say nothing.
import { cpSync, existsSync, globSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from '../../scripts/browsers/platformParts.ts';
import { partsAfter, takeAway } from '../../scripts/browsers/takeAway.ts';
import { writeFileHashes } from '../../scripts/offlineFiles.ts';
import { oldestBrowsers } from '../../src/platform/olderBrowser/oldestBrowsers.ts';

const SCRIPT = 'takeAway.js';
/** Playwright calls the first in the page, and a test reads the other of the notifications that it counts. */
const FOR_TESTS = new Set(['checkVisibility', 'title']);

/** Gives the folder of a copy; who asks for it removes it. */
export function makeOlder(app: string, browser: Browser): string {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-older-'));
  cpSync(app, folder, { recursive: true });
  const change = (name: string, from: string | RegExp, to: string) => {
    const path = join(folder, name);
    if (existsSync(path)) writeFileSync(path, readFileSync(path, 'utf8').replace(from, to));
  };
  const parts = partsAfter(browser, oldestBrowsers[browser]).filter(({ name }) => !FOR_TESTS.has(name));
  writeFileSync(join(folder, SCRIPT), `(${String(takeAway)})(${JSON.stringify(parts)});`);
  // Test pages don't all ask by themselves what is missing.
  const first = [SCRIPT, 'olderBrowser.js'].map((name) => `<script src="/${name}"></script>`);
  change('index.html', '<head>', ['<head>', ...first].join(''));
  change('sw.js', '', `importScripts('${SCRIPT}');\n`);
  change('sw-files.js', 'appFiles = [', `appFiles = ['${SCRIPT}',`);
  for (const style of globSync('**/*.css', { cwd: folder })) change(style, /field-sizing/g, 'later-$&');
  writeFileHashes(folder);
  return folder;
}
