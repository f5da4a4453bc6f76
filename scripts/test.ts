// `npm test`: every check and every test. A failed step doesn't hide what the later ones would say.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildApp } from './buildApp.ts';
import { type Count, countTests, runBrowserTests } from './countTests.ts';
import { prepareBrowser } from './findChromium.ts';
import { runChecks, runCommand } from './runChecks.ts';

async function runUnitTests(reports: string): Promise<Count> {
  const report = join(reports, 'unit.json');
  // The users' time zone, so that a day counted in UTC shows; a second project in vite.config.ts takes another zone.
  const { ok } = await runCommand(
    `vitest run --reporter=default --reporter=json --outputFile.json="${report}"`,
    {
      show: true,
      env: { TZ: process.env.TZ ?? 'Asia/Shanghai' },
    },
  );
  return countTests(ok, () => {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8')) as {
      numPassedTests: number;
      numFailedTests: number;
    };
    return { passed: numPassedTests, failed: numFailedTests };
  });
}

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

const reports = mkdtempSync(join(tmpdir(), 'kestova-test-'));
const failedChecks = await runChecks();
const unit = await runUnitTests(reports);
const browser = (await canBuild()) ? await runBrowserTests() : { passed: 0, failed: 1, flaky: [] };
rmSync(reports, { recursive: true });

if (failedChecks.length > 0) console.log(`\nFailed checks: ${failedChecks.join(', ')}`);
if (browser.flaky.length > 0) {
  console.log(`\nPassed only at another try, so mend them first:\n  ${browser.flaky.join('\n  ')}`);
}
const failed = failedChecks.length + unit.failed + browser.failed;
console.log(`\n${unit.passed + browser.passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
