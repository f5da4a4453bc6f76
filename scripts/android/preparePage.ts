// Makes the built app ready for the window of the package.
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { contentPolicy } from '../../server/contentPolicy.ts';

/** `folder` has the app, `server` is the origin that it calls. */
export function preparePage(folder: string, server: string): void {
  copyFileSync('android/page/olderWindow.js', join(folder, 'olderWindow.js'));
  const page = join(folder, 'index.html');
  const first = [
    `<meta http-equiv="Content-Security-Policy" content="${contentPolicy(server)}" />`,
    '<script src="/olderWindow.js"></script>',
  ];
  writeFileSync(page, readFileSync(page, 'utf8').replace('<head>', ['<head>', ...first].join('\n    ')));
}
