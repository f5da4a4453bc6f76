// Runs tests and counts them from what their runner reports.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runCommand } from './runChecks.ts';

export interface Count {
  passed: number;
  failed: number;
}

/** A run that failed without a failed test (it could not start, say) counts as one failure. */
export function countTests(ok: boolean, read: () => Count): Count {
  let result: Count = { passed: 0, failed: 0 };
  try {
    result = read();
  } catch (error) {
    console.error('The run left no readable report:', error);
    ok = false;
  }
  return !ok && result.failed === 0 ? { ...result, failed: 1 } : result;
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

/** Also names the tests that needed another try. */
export async function runBrowserTests(options = ''): Promise<Count & { flaky: string[] }> {
  const reports = mkdtempSync(join(tmpdir(), 'kestova-browser-tests-'));
  const report = join(reports, 'report.json');
  const { ok } = await runCommand(`playwright test --reporter=list,json ${options}`, {
    show: true,
    env: { PLAYWRIGHT_JSON_OUTPUT_FILE: report },
  });
  let flaky: string[] = [];
  const result = countTests(ok, () => {
    const { stats, suites } = JSON.parse(readFileSync(report, 'utf8')) as {
      stats: { expected: number; flaky: number; unexpected: number };
      suites: BrowserSuite[];
    };
    flaky = suites.flatMap(findFlaky);
    return { passed: stats.expected + stats.flaky, failed: stats.unexpected };
  });
  rmSync(reports, { recursive: true });
  return { ...result, flaky };
}
