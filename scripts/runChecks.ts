// Types, lint, format and layers, side by side. Prints what failed.
import { runCommand } from './runCommand.ts';

const checks = {
  types: 'tsc',
  lint: 'oxlint --type-aware --deny-warnings',
  format: 'oxfmt --check .',
  layers: 'depcruise src server --config .dependency-cruiser.cjs',
};

/** Resolves to the names of the checks that failed. */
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
