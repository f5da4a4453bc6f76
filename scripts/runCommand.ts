// Runs one command of the project, so that several can go on side by side without mixing their output.
import { spawn } from 'node:child_process';

interface Outcome {
  ok: boolean;
  seconds: string;
  output: string;
}

/** With `show`, the output goes to the terminal as it comes and is not kept. */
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
