// The libraries that Kestova is compared with live in a folder of their own and are installed when a benchmark needs them.
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { join } from 'node:path';

export const PEERS = join(import.meta.dirname, '..', 'peers');
const COMPILED = join(PEERS, 'node_modules', 'better-sqlite3', 'build', 'Release', 'better_sqlite3.node');

export function installPeers(): void {
  if (existsSync(COMPILED)) return;
  console.log('Installing the libraries to compare with; one of them is compiled, which takes a minute …');
  runNpm(['ci', '--ignore-scripts']);
  // Compiled for the Node that runs this; its headers come with a package where there is one.
  const headers = join(PEERS, 'node_modules', `node-${process.platform}-${process.arch}`);
  runNpm(['rebuild', 'better-sqlite3'], {
    npm_config_build_from_source: 'true',
    ...(existsSync(headers) && { npm_config_nodedir: headers }),
  });
}

function runNpm(args: string[], env: Record<string, string> = {}): void {
  const { status, stdout, stderr } = spawnSync('npm', args, {
    cwd: PEERS,
    shell: process.platform === 'win32',
    encoding: 'utf8',
    env: { ...process.env, ...env },
  });
  if (status !== 0) throw new Error(`npm ${args.join(' ')} failed in bench/peers:\n${stdout}${stderr}`);
}
