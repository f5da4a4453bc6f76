// Makes the built app ready for the window of the package.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { contentPolicy } from '../../server/contentPolicy.ts';

/** `folder` has the app, `server` is the origin that it calls. */
export function preparePage(folder: string, server: string): void {
  const page = join(folder, 'index.html');
  const policy = `<meta http-equiv="Content-Security-Policy" content="${contentPolicy(server)}" />`;
  writeFileSync(page, readFileSync(page, 'utf8').replace('<head>', `<head>\n    ${policy}`));
}
