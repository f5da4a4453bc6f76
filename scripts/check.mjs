// Types, lint, format and layers, side by side. Prints what failed and exits with 1.
import { spawn } from 'node:child_process';

const checks = {
  types: 'tsc',
  lint: 'oxlint --type-aware --deny-warnings',
  format: 'oxfmt --check .',
  layers: 'depcruise src server --config .dependency-cruiser.cjs',
};

/**
 * Resolves to false on failure instead of rejecting, so one failed check doesn't cut off the
 * others.
 */
function run([name, command]) {
  return new Promise((done) => {
    const started = performance.now();
    const child = spawn(command, { shell: true });
    // Held back until the end, as the checks run at once and their lines would mix.
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    // Unlike `exit`, `close` waits until both streams have ended, so the output is complete.
    child.on('close', (code) => {
      const seconds = ((performance.now() - started) / 1000).toFixed(1);
      console.log(`${code === 0 ? 'ok    ' : 'FAILED'} ${name} (${seconds} s)`);
      if (code !== 0) console.log(output);
      done(code === 0);
    });
  });
}

const results = await Promise.all(Object.entries(checks).map(run));
process.exitCode = results.every(Boolean) ? 0 : 1;
