// Installing Debian packages that a task needs: root gets them installed, anybody else is told which they are.
import { spawnSync } from 'node:child_process';

function aptGet(...args: string[]): boolean {
  const { status } = spawnSync('apt-get', ['-qq', ...args], {
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  });
  return status === 0;
}

/** False when this user may not install anything, or when it did not work. */
export function installPackages(packages: string[]): boolean {
  if (process.getuid?.() !== 0) return false;
  console.log(`Installing ${packages.join(', ')} …`);
  aptGet('update');
  return aptGet('install', '--yes', '--no-install-recommends', ...packages);
}
