// What the Android package is built with. All of it comes from Debian, but two parts are left in an older Debian only, which is out
// of support: they are unpacked here and not installed.
import { spawnSync } from 'node:child_process';
import {
  existsSync,
  globSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { StartError } from '../../server/StartError.ts';
import { installPackages } from '../debianPackages.ts';
import { run } from './run.ts';

const packages = [
  'aapt',
  'android-framework-res',
  'apksigner',
  'default-jdk-headless',
  'dexdump',
  'libandroid-json-java',
  'libasm-java',
  'proguard-cli',
  'zipalign',
];

const oldDebian = 'bullseye';
const oldPackages = ['dalvik-exchange', 'libandroid-23-java'];
const unpacked = 'android/build/tools';

export const tools = {
  /** Turns classes into what a phone runs. */
  dx: `${unpacked}/usr/share/java/com.android.dx.jar`,
  /** Android 6 as the compiler needs it: every method is there, and empty. */
  api: `${unpacked}/usr/share/java/com.android.android-23.jar`,
  /** Android's JSON classes, for tests. */
  json: '/usr/share/java/com.android.json.jar',
  /** Changes compiled classes, for tests. */
  asm: '/usr/share/java/asm.jar',
  /** The system's own resources, such as its themes. */
  framework: '/usr/share/android-framework-res/framework-res.apk',
};

const isInstalled = (name: string) =>
  spawnSync('dpkg-query', ['--show', '--showformat=${db:Status-Status}', name], { encoding: 'utf8' })
    .stdout === 'installed';

const isDebian = () =>
  existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'));

/** Installs what is missing. Throws a `StartError` that says what the person has to do. */
export function prepareTools(): void {
  // Before anything is installed or asked for that would help nobody.
  if (!isDebian()) throw new StartError('The Android package can be built on Debian alone.');
  const missing = packages.filter((name) => !isInstalled(name));
  if (missing.length > 0 && !installPackages(missing)) {
    throw new StartError(
      `The Android package needs ${missing.join(', ')}. Install them first: sudo apt-get install ${missing.join(' ')}`,
    );
  }
  if (!existsSync(unpacked)) unpackOldPackages();
}

/** From the mirror that this machine uses, with lists of their own: what the system installs later stays as it is. */
function unpackOldPackages(): void {
  const columns = '$(REPO_URI) $(ORIGIN) $(RELEASE)';
  const sources = run('apt-get', ['indextargets', '--format', columns, 'Created-By: Packages']);
  const [, mirror] = /^(\S+) Debian \w+$/m.exec(sources) ?? [];
  if (!mirror)
    throw new StartError('The Android package is built on Debian, and this machine knows no mirror of it.');

  mkdirSync('android/build', { recursive: true });
  const folder = mkdtempSync('android/build/tools-');
  try {
    for (const name of ['lists/partial', 'archives/partial', 'files']) {
      mkdirSync(join(folder, name), { recursive: true });
    }
    const list = join(folder, 'sources.list');
    const keys = '/usr/share/keyrings/debian-archive-keyring.gpg';
    writeFileSync(list, `deb [signed-by=${keys}] ${mirror} ${oldDebian} main\n`);
    const settings = Object.entries({
      'Dir::Etc::SourceList': join(process.cwd(), list),
      'Dir::Etc::SourceParts': '/dev/null',
      'Dir::State::Lists': join(process.cwd(), folder, 'lists'),
      'Dir::Cache': join(process.cwd(), folder),
      'APT::Sandbox::User': 'root',
    }).flatMap(([name, value]) => ['-o', `${name}=${value}`]);
    run('apt-get', [...settings, 'update']);
    run('apt-get', [...settings, 'download', ...oldPackages], { in: folder });
    for (const name of globSync(join(folder, '*.deb'))) run('dpkg-deb', ['-x', name, join(folder, 'files')]);
    renameSync(join(folder, 'files'), unpacked);
  } finally {
    rmSync(folder, { recursive: true });
  }
}
