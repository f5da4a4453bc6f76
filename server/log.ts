// The server's log: one JSON object a line. Bodies, headers, tokens and codes never enter it.
import { appendFileSync, existsSync, mkdirSync, renameSync, statSync } from 'node:fs';
import { join } from 'node:path';

export interface LogEntry {
  event: string;
  [detail: string]: string | number | boolean | undefined;
}
export type Log = (entry: LogEntry) => void;

/** Bytes after which the file makes room for a new one; the one before it is kept. */
const LARGEST_FILE = 10_000_000;

export function logToFile(dataFolder: string): Log {
  const folder = join(dataFolder, 'logs');
  const file = join(folder, 'server.log');
  let isFailing = false;
  return (entry) => {
    try {
      mkdirSync(folder, { recursive: true });
      if (existsSync(file) && statSync(file).size > LARGEST_FILE)
        renameSync(file, join(folder, 'server.1.log'));
      appendFileSync(file, `${JSON.stringify({ time: new Date().toISOString(), ...entry })}\n`);
      isFailing = false;
    } catch (error) {
      // A full disk must not turn an answered call into a failed one. The next calls would say the same.
      if (!isFailing)
        console.error(`The server goes on, but can't write its log: ${(error as Error).message}`);
      isFailing = true;
    }
  };
}
