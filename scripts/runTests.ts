// Runs tests, counts them from what their runner reports, and names those that failed or needed another try: a long output has said
// so far above its end.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { runCommand } from './runChecks.ts';

export interface Count {
  passed: number;
  failed: number;
}

interface TestRun extends Count {
  /** Their names. */
  failures: string[];
  /** Those that passed, but not at once. */
  flaky: string[];
}

/** A run that failed without a failed test (it could not start, say) counts as one failure. */
async function runTests(
  run: (reportFile: string) => ReturnType<typeof runCommand>,
  read: (report: never) => TestRun,
): Promise<TestRun> {
  const folder = mkdtempSync(join(tmpdir(), 'kestova-tests-'));
  const reportFile = join(folder, 'report.json');
  let { ok } = await run(reportFile);
  let result: TestRun = { passed: 0, failed: 0, failures: [], flaky: [] };
  try {
    result = read(JSON.parse(readFileSync(reportFile, 'utf8')) as never);
  } catch (error) {
    console.error('The run left no readable report:', error);
    ok = false;
  }
  rmSync(folder, { recursive: true });
  return !ok && result.failed === 0 ? { ...result, failed: 1 } : result;
}

interface UnitReport {
  numPassedTests: number;
  numFailedTests: number;
  testResults: { name: string; assertionResults: UnitResult[] }[];
}

interface UnitResult {
  fullName: string;
  status: string;
  /** One for each try that failed. */
  failureMessages: string[];
}

/** The fault and the line of the test; the rest of the stack is the runner's. */
const firstLines = (reason: string): string => reason.split(/\n +at .*node_modules/, 1)[0]!;

export const runUnitTests = (): Promise<TestRun> =>
  runTests(
    (reportFile) =>
      runCommand(`vitest run --reporter=default --reporter=json --outputFile.json="${reportFile}"`, {
        show: true,
        // The users' time zone, so that a day counted in UTC shows; a second project in vite.config.ts takes another zone.
        env: { TZ: process.env.TZ ?? 'Asia/Shanghai' },
      }),
    ({ numPassedTests, numFailedTests, testResults }: UnitReport) => {
      const namesOf = (wanted: string) =>
        testResults.flatMap(({ name, assertionResults }) =>
          assertionResults
            .filter(({ status, failureMessages }) => status === wanted && failureMessages.length > 0)
            .map(
              ({ fullName, failureMessages: [reason] }) =>
                `${relative('.', name)} ${fullName}\n    ${firstLines(reason!)}`,
            ),
        );
      return {
        passed: numPassedTests,
        failed: numFailedTests,
        failures: namesOf('failed'),
        flaky: namesOf('passed'),
      };
    },
  );

interface BrowserReport {
  stats: { expected: number; flaky: number; unexpected: number };
  suites: BrowserSuite[];
}

interface BrowserSuite {
  suites?: BrowserSuite[];
  specs: { file: string; line: number; title: string; tests: { status: string }[] }[];
}

function namesIn({ suites = [], specs }: BrowserSuite, wanted: string): string[] {
  const found = specs.filter(({ tests }) => tests.some(({ status }) => status === wanted));
  return [
    ...found.map(({ file, line, title }) => `e2e/${file}:${line} ${title}`),
    ...suites.flatMap((suite) => namesIn(suite, wanted)),
  ];
}

export const runBrowserTests = (options = ''): Promise<TestRun> =>
  runTests(
    (reportFile) =>
      runCommand(`playwright test --reporter=list,json ${options}`, {
        show: true,
        env: { PLAYWRIGHT_JSON_OUTPUT_FILE: reportFile },
      }),
    ({ stats, suites }: BrowserReport) => ({
      passed: stats.expected + stats.flaky,
      failed: stats.unexpected,
      failures: suites.flatMap((suite) => namesIn(suite, 'unexpected')),
      flaky: suites.flatMap((suite) => namesIn(suite, 'flaky')),
    }),
  );

function tell(title: string, names: readonly string[]): void {
  if (names.length > 0) console.log(`\n${title}:\n  ${names.join('\n  ')}`);
}

/** The last words of a test command. */
export function nameFailures(runs: readonly TestRun[]): void {
  const flaky = runs.flatMap((run) => run.flaky);
  tell('Passed only at another try, so mend them first', flaky);
  const failures = runs.flatMap((run) => run.failures);
  tell('Failed', failures);
}
