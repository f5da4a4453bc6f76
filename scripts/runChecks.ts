// Runs commands of the project, above all its checks: types, lint, format, layers and old browsers, side by side.
import { spawn } from 'node:child_process';

const checks = {
  types: 'tsc',
  lint: 'oxlint --type-aware --deny-warnings',
  format: 'oxfmt --check .',
  layers: 'depcruise src server --config .dependency-cruiser.cjs',
  browsers: 'node scripts/browsers/check.ts',
};

/** Prints what failed, and resolves to the names of the checks that did. */
export async function runChecks(): Promise<string[]> {
  const failed: string[] = [];
  await Promise.all(
    Object.entries(checks).map(async ([name, command]) => {
      const { ok, seconds, output } = await runCommand(command);
      console.log(`${ok ? 'ok    ' : 'FAILED'} ${name} (${seconds} s)`);
      if (ok) return;
      failed.push(name);
      console.log(output);
    }),
  );
  return failed;
}

interface Outcome {
  ok: boolean;
  seconds: string;
  output: string;
}

/**
 * Several can go on side by side without mixing their output. With `show`, the output goes to the terminal as it comes and is not
 * kept.
 */
export function runCommand(
  command: string,
  { show = false, env = {} }: { show?: boolean; env?: Record<string, string> } = {},
): Promise<Outcome> {
  return new Promise((resolve) => {
    const started = performance.now();
    let output = '';
    const child = spawn(command, {
      shell: true,
      stdio: show ? 'inherit' : 'pipe',
      env: { ...process.env, ...env },
    });
    const keep = (text: Buffer) => {
      output += text.toString();
    };
    child.stdout?.on('data', keep);
    child.stderr?.on('data', keep);
    child.on('close', (code) => {
      resolve({ ok: code === 0, seconds: ((performance.now() - started) / 1000).toFixed(1), output });
    });
  });
}
