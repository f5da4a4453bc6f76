// The key that signs the Android package. A phone takes an update only from the same key: whoever loses it has to uninstall the app,
// and loses what isn't synced.
import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { StartError } from '../../server/StartError.ts';
import { run } from './run.ts';

interface SigningKey {
  keystore: string;
  password: string;
}

/** Days; phones refuse a key that has expired. */
const VALIDITY = 36_500;

/** The one that the environment names, else one in the data folder, which people back up. It is made at the first build. */
export function findSigningKey(environment: NodeJS.ProcessEnv, dataFolder: string): SigningKey {
  const { KESTOVA_KEYSTORE: chosen, KESTOVA_KEYSTORE_PASSWORD: password } = environment;
  if (chosen) {
    if (!existsSync(chosen)) throw new StartError(`KESTOVA_KEYSTORE names no file: ${chosen}`);
    if (!password) throw new StartError('KESTOVA_KEYSTORE needs its password in KESTOVA_KEYSTORE_PASSWORD.');
    return { keystore: chosen, password };
  }
  const keystore = join(dataFolder, 'android.keystore');
  const passwordFile = `${keystore}.password`;
  if (!existsSync(keystore)) makeKey(dataFolder, keystore, passwordFile);
  return { keystore, password: readFileSync(passwordFile, 'utf8').trim() };
}

function makeKey(dataFolder: string, keystore: string, passwordFile: string): void {
  mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
  const password = randomBytes(24).toString('base64url');
  writeFileSync(passwordFile, `${password}\n`, { mode: 0o600 });
  const mask = process.umask(0o077);
  const options = [
    ['-genkeypair', '-keystore', keystore, '-storepass:env', 'PASSWORD'],
    ['-alias', 'kestova', '-dname', 'CN=Kestova', '-validity', String(VALIDITY)],
    ['-keyalg', 'RSA', '-keysize', '3072'],
  ];
  run('keytool', options.flat(), { env: { PASSWORD: password } });
  process.umask(mask);
  console.log(
    `A new key signs the package: "${keystore}". Back it up, or phones can't take your next version.`,
  );
}
