// What a person starts at a console, and what they can put right themselves when it fails.

/** Its message is shown as it stands. */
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

/** SQLite's codes for a file with damaged pages, and for one that is no database; their variants add something in the higher bits. */
const DAMAGED = [11, 26];

export const isDamaged = (error: unknown): boolean =>
  DAMAGED.includes((error as { errcode?: number }).errcode! & 0xff);

/** One line for what the person can put right; null for a fault of the program. */
export function explain(error: unknown): string | null {
  if (isDiskFull(error)) return "The disk with Kestova's data is full. Make room, then try again.";
  if (isDamaged(error)) return 'The database is damaged. README.md says how to restore a backup.';
  return error instanceof StartError ? error.message : null;
}

/** What the person can put right is said without a stack. */
export async function runProgram(program: () => void | Promise<void>): Promise<void> {
  try {
    await program();
  } catch (error) {
    const explanation = explain(error);
    if (explanation === null) throw error;
    console.error(explanation);
    process.exitCode = 1;
  }
}
