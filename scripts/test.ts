// `npm test`: every check and every test. A failed step doesn't hide what the later ones would say.
import { buildApp } from './buildApp.ts';
import { prepareBrowser } from './findChromium.ts';
import { runChecks } from './runChecks.ts';
import { nameFailures, runBrowserTests, runUnitTests } from './runTests.ts';

/**
 * Turns a failed build into false, so that the results gathered so far still get reported.
 */
async function canBuild(): Promise<boolean> {
  try {
    await buildApp();
    return true;
  } catch (error) {
    console.error('FAILED build\n', error);
    return false;
  }
}

const missing = prepareBrowser();
if (missing) {
  console.error(missing);
  process.exit(1);
}

const failedChecks = await runChecks();
const runs = [await runUnitTests()];
/**
 * Without a build the browser tests are left out, and the build itself joins the failed checks
 * below.
 */
const isBuilt = await canBuild();
if (isBuilt) runs.push(await runBrowserTests());

nameFailures(runs);
if (!isBuilt) failedChecks.push('build');
if (failedChecks.length > 0) console.log(`\nFailed checks: ${failedChecks.join(', ')}`);
const passed = runs.reduce((sum, run) => sum + run.passed, 0);
/**
 * Starts from the failed checks: two of them and three failed tests make 5, and the exit code 1.
 */
const failed = runs.reduce((sum, run) => sum + run.failed, failedChecks.length);
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
