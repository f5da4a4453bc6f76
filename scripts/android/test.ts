// `npm run test:android`: builds the Android package and tests it as far as that goes without a phone.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { StartError } from '../../server/StartError.ts';
import { buildApp } from '../buildApp.ts';
import { prepareBrowser } from '../findChromium.ts';
import { type Count, nameFailures, runBrowserTests } from '../runTests.ts';
import { buildPackage, SIGNED_PACKAGE } from './buildPackage.ts';
import { compileTests, javaOptions, testClasses } from './compileTests.ts';
import { prepareOldWindow } from './oldWindow.ts';
import { run } from './run.ts';
import { findSigningKey } from './signingKey.ts';
import { prepareTools } from './tools.ts';

/** What phones check before they install it. */
function checkPackage(): void {
  run('apksigner', ['verify', '--min-sdk-version', '26', SIGNED_PACKAGE]);
  run('zipalign', ['-c', '4', SIGNED_PACKAGE]);
  run('dexdump', [SIGNED_PACKAGE]);
}

function buildTrialPackage(): void {
  const dataFolder = mkdtempSync(join(tmpdir(), 'kestova-key-'));
  try {
    buildPackage({ app: 'dist', server: 'https://planner.example' }, findSigningKey({}, dataFolder));
  } finally {
    rmSync(dataFolder, { recursive: true });
  }
}

/** A class ends at its first failure. */
function runJavaTests(): Count {
  let [passed, failed] = [0, 0];
  for (const name of testClasses()) {
    const files = mkdtempSync(join(tmpdir(), 'kestova-phone-'));
    const { status, stdout, stderr } = spawnSync('java', [`-Dfiles=${files}`, ...javaOptions, name], {
      encoding: 'utf8',
    });
    rmSync(files, { recursive: true });
    passed += stdout.match(/^ok /gm)?.length ?? 0;
    if (status === 0) continue;
    failed += 1;
    console.error(`FAILED ${name}\n${stdout}${stderr}`);
  }
  return { passed, failed };
}

try {
  prepareTools();
} catch (error) {
  if (!(error instanceof StartError)) throw error;
  console.log(`The Android package is not tested here: ${error.message}`);
  process.exit(0);
}
const missing = prepareBrowser();
if (missing) throw new StartError(missing);
await buildApp();
buildTrialPackage();
checkPackage();
compileTests();
const java = runJavaTests();
await prepareOldWindow();
const browser = await runBrowserTests('--config e2e/android/playwright.config.ts');
nameFailures([browser]);
const failed = java.failed + browser.failed;
console.log(`\nAndroid: ${java.passed + browser.passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
