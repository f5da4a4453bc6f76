// Something that the person who starts a program of the server can put right. `runProgram` shows it.

export class StartError extends Error {
  override name = 'StartError';
}

/** SQLite's codes for "full", and for a file beside the database that can't grow. */
const FULL = [13, 4874];

/** Whatever was being written, and wherever that failed. */
export function isDiskFull(error: unknown): boolean {
  const { code, errcode } = error as { code?: string; errcode?: number };
  return code === 'ENOSPC' || FULL.includes(errcode!);
}
