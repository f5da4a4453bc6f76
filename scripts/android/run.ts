// Runs a program of the Android build and gives back what it prints; its complaints end the build.
import { spawnSync } from 'node:child_process';
import { StartError } from '../../server/StartError.ts';

interface Options {
  /** Folder to run it in. */
  in?: string;
  env?: Record<string, string>;
}

export function run(program: string, args: string[], options: Options = {}): string {
  const { status, stdout, stderr, error } = spawnSync(program, args, {
    cwd: options.in,
    // Where no language is set, Java reads no Chinese.
    env: { ...process.env, LC_ALL: 'C.UTF-8', ...options.env },
    encoding: 'utf8',
    maxBuffer: Infinity,
  });
  if (status !== 0) throw new StartError(`"${program}" failed.\n${error?.message ?? stdout + stderr}`);
  return stdout;
}
