// Builds the Android package around the built app. `android/README.md` tells what cost time here.
import { copyFileSync, cpSync, globSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import manifest from '../../package.json' with { type: 'json' };
import { PACKAGE_VERSION } from '../../server/packageFiles.ts';
import { preparePage } from './preparePage.ts';
import { run } from './run.ts';
import type { findSigningKey } from './signingKey.ts';
import { tools } from './tools.ts';

const output = 'android/build';

/** Built last, for phones or for tests. */
export const SIGNED_PACKAGE = join(output, 'signed.apk');
/** The server gives it to phones. */
export const PACKAGE = join(output, 'kestova.apk');
const make = (name: string) => {
  const folder = join(output, name);
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  return folder;
};
const javaIn = (...folders: string[]) => folders.flatMap((folder) => globSync(join(folder, '**/*.java')));

const { version } = manifest;
/** A phone takes only a higher number than the one it has: 1.2.3 is 1002003. */
const versionCode = version.split('.').reduce((sum, part) => sum * 1000 + Number(part), 0);

interface Contents {
  /** The folder of the built app. */
  app: string;
  /** An origin. */
  server: string;
}

/** Everything but the code: the app's files, pictures, texts and the manifest. Leaves the constants that the code knows them by. */
function packResources({ app, server }: Contents): string {
  const { protocol, hostname } = new URL(server);
  const [assets, resources, generated] = [make('assets'), make('res'), make('generated')];
  cpSync(app, join(assets, 'app'), { recursive: true });
  preparePage(join(assets, 'app'), server);
  mkdirSync(join(resources, 'values'));
  writeFileSync(
    join(resources, 'values', 'server.xml'),
    [
      '<resources>',
      `<string name="server">${server}</string>`,
      `<bool name="is_server_plain">${protocol === 'http:'}</bool>`,
      // Links to a plain server stay in the browser.
      `<string name="server_name">${protocol === 'https:' ? hostname : 'kestova.invalid'}</string>`,
      '</resources>',
    ].join('\n'),
  );
  const file = join(output, 'package.apk');
  rmSync(file, { force: true });
  const options = [
    ['package', '-f', '-m', '--auto-add-overlay', '-J', generated, '-M', 'android/AndroidManifest.xml'],
    ['-S', resources, '-S', 'android/res', '-A', assets, '-I', tools.framework, '-F', file],
    ['--min-sdk-version', '26', '--target-sdk-version', '34'],
    ['--version-code', String(versionCode), '--version-name', version],
  ];
  run('aapt', options.flat());
  return file;
}

const javac = (classPath: string, to: string, files: string[]) =>
  run('javac', ['--release', '8', '-Xlint:-options', '-cp', classPath, '-d', to, ...files]);

/** Leaves the classes as a phone runs them, and `classes.jar` for the tests. */
function compile(): void {
  const [newer, classes] = [make('newer'), make('classes')];
  // `android/newer` has the shapes of what came after the compiler's Android.
  javac(tools.api, newer, javaIn('android/newer'));
  javac(`${newer}:${tools.api}`, classes, javaIn('android/src', join(output, 'generated')));
  run('proguard', ['@proguard.pro'], { in: 'android' });
  // For a system older than the oldest that the manifest allows: then a lambda that was left over ends the build and not the app.
  const dex = [
    '--dex',
    '--min-sdk-version=25',
    `--output=${join(output, 'classes.dex')}`,
    join(output, 'classes.jar'),
  ];
  run('java', ['-cp', tools.dx, 'com.android.dx.command.Main', ...dex]);
}

/** What the server answers a phone that asks whether links to it belong to this app. */
function linksToApp(file: string) {
  const [, digest = ''] =
    /SHA-256 digest: (\w+)/.exec(run('apksigner', ['verify', '--print-certs', file])) ?? [];
  const fingerprint = digest.toUpperCase().match(/../g)?.join(':');
  return {
    relation: ['delegate_permission/common.handle_all_urls'],
    target: {
      namespace: 'android_app',
      package_name: 'app.kestova',
      sha256_cert_fingerprints: [fingerprint],
    },
  };
}

export function buildPackage(contents: Contents, key: ReturnType<typeof findSigningKey>): void {
  const file = packResources(contents);
  compile();
  run('aapt', ['add', 'package.apk', 'classes.dex'], { in: output });
  run('zipalign', ['-f', '4', file, SIGNED_PACKAGE]);
  run('apksigner', ['sign', '--ks', key.keystore, '--ks-pass', 'env:PASSWORD', SIGNED_PACKAGE], {
    env: { PASSWORD: key.password },
  });
}

/** From now on, the server gives the package that was built last to phones. */
export function offerPackage(): void {
  writeFileSync(join(output, 'assetlinks.json'), JSON.stringify([linksToApp(SIGNED_PACKAGE)]));
  copyFileSync(SIGNED_PACKAGE, PACKAGE);
  // Last, so that nobody is offered what isn't there yet.
  writeFileSync(join(output, PACKAGE_VERSION), version);
}
