// `npm test`: every check and every test. A failed step doesn't hide what the later ones would say.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildApp } from './buildApp.ts';
import { prepareBrowser } from './findChromium.ts';
import { runChecks, runCommand } from './runChecks.ts';

interface Count {
  passed: number;
  failed: number;
}

/** A run that failed without a failed test (it could not start, say) counts as one failure. */
function count(ok: boolean, read: () => Count): Count {
  let result: Count = { passed: 0, failed: 0 };
  try {
    result = read();
  } catch (error) {
    console.error('The run left no readable report:', error);
    ok = false;
  }
  return !ok && result.failed === 0 ? { ...result, failed: 1 } : result;
}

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
  return count(ok, () => {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8')) as {
      numPassedTests: number;
      numFailedTests: number;
    };
    return { passed: numPassedTests, failed: numFailedTests };
  });
}

interface BrowserSuite {
  suites?: BrowserSuite[];
  specs: { file: string; line: number; title: string; tests: { status: string }[] }[];
}

/** Tests that passed, but not at once. */
function findFlaky({ suites = [], specs }: BrowserSuite): string[] {
  const flaky = specs.filter(({ tests }) => tests.some(({ status }) => status === 'flaky'));
  return [
    ...flaky.map(({ file, line, title }) => `e2e/${file}:${line} ${title}`),
    ...suites.flatMap((suite) => findFlaky(suite)),
  ];
}

async function runBrowserTests(reports: string): Promise<Count & { flaky: string[] }> {
  const report = join(reports, 'browser.json');
  const { ok } = await runCommand('playwright test --reporter=list,json', {
    show: true,
    env: { PLAYWRIGHT_JSON_OUTPUT_FILE: report },
  });
  let flaky: string[] = [];
  const result = count(ok, () => {
    const { stats, suites } = JSON.parse(readFileSync(report, 'utf8')) as {
      stats: { expected: number; flaky: number; unexpected: number };
      suites: BrowserSuite[];
    };
    flaky = suites.flatMap(findFlaky);
    return { passed: stats.expected + stats.flaky, failed: stats.unexpected };
  });
  return { ...result, flaky };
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
const browser = (await canBuild()) ? await runBrowserTests(reports) : { passed: 0, failed: 1, flaky: [] };
rmSync(reports, { recursive: true });

if (failedChecks.length > 0) console.log(`\nFailed checks: ${failedChecks.join(', ')}`);
if (browser.flaky.length > 0) {
  console.log(`\nPassed only at another try, so mend them first:\n  ${browser.flaky.join('\n  ')}`);
}
const failed = failedChecks.length + unit.failed + browser.failed;
console.log(`\n${unit.passed + browser.passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
