// Installs what is missing, then runs a script on the project's own Node: `node scripts/run.mjs scripts/start.ts`.
// It must work before the first install, so it uses nothing but Node 20 and is no TypeScript. Node 12 must still be able to
// read it, or nobody is told that theirs is too old: no "?." and no "??".
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const onWindows = process.platform === 'win32';
const ownNode = join(root, 'node_modules', 'node', 'bin', onWindows ? 'node.exe' : 'node');
/** With the project's own Node before the machine's, once it is there. */
const env = { ...process.env, PATH: join(root, 'node_modules', '.bin') + delimiter + process.env.PATH };

function stop(message) {
  console.error(message);
  process.exit(1);
}

function packagesOf(file) {
  return JSON.parse(readFileSync(join(root, file), 'utf8')).packages;
}

/** Whether it names this system and its processor, as packages with a program do. Our Node has none for musl. */
function isMadeForThisSystem({ os, cpu, libc }) {
  const isRightLibc = !libc || libc.includes('glibc');
  return Boolean(os && os.includes(process.platform) && cpu && cpu.includes(process.arch) && isRightLibc);
}

/** Packages for other systems are optional, so they may be missing. */
function isInstalled() {
  if (!existsSync(ownNode) || !existsSync(join(root, 'node_modules', '.package-lock.json'))) return false;
  const installed = packagesOf('node_modules/.package-lock.json');
  return Object.entries(packagesOf('package-lock.json')).every(
    ([path, { version, optional, devOptional, ...system }]) =>
      path === '' ||
      (installed[path]
        ? installed[path].version === version
        : (optional || devOptional) && !isMadeForThisSystem(system)),
  );
}

/** `shell`: on Windows npm is a script, not a program. */
function install(program, args, shell = false) {
  const { status } = spawnSync(program, [...args, '--include=dev', '--loglevel=error'], {
    cwd: root,
    shell,
    stdio: ['ignore', 'inherit', 'inherit'],
    env,
  });
  if (status !== 0) stop('The packages could not be installed: npm says above why.');
}

const installWithNpm = (...args) => install('npm', args, onWindows);

/**
 * npm leaves out, without a word, programs that are too new for the Node that it runs on, and that of Node 20.0 leaves out all
 * for Linux. So a newer one adds them, on our Node.
 */
function installLeftOut() {
  const folder = 'node_modules/.npm';
  installWithNpm('install', '--prefix', folder, 'npm@11');
  install(ownNode, [join(root, folder, 'node_modules/npm/bin/npm-cli.js'), 'install', '--no-save']);
  rmSync(join(root, folder), { recursive: true });
}

function installAll() {
  console.log('Installing packages …');
  installWithNpm('ci');
  if (!existsSync(ownNode)) {
    stop(
      'The package "node" did not install its program: allow install scripts (npm config set ignore-scripts false).',
    );
  }
  if (!isInstalled()) installLeftOut();
}

if (Number(process.versions.node.split('.')[0]) < 20) {
  stop(`Kestova needs Node.js 20 or newer; this is ${process.versions.node}.`);
}
if (!isInstalled()) installAll();

const child = spawn(ownNode, process.argv.slice(2), {
  cwd: root,
  stdio: 'inherit',
  env,
});
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => child.kill(signal));
// npm hands a signal to the shell between it and us, which ends without passing it on.
const parent = process.ppid;
setInterval(() => process.ppid !== parent && child.kill('SIGTERM'), 250).unref();
child.on('close', (code) => process.exit(code === null ? 1 : code));
