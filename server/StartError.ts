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

/** What the person can put right is said in one line, without a stack. */
export async function runProgram(program: () => void | Promise<void>): Promise<void> {
  try {
    await program();
  } catch (error) {
    if (isDiskFull(error)) console.error("The disk with Kestova's data is full. Make room, then try again.");
    else if (error instanceof StartError) console.error(error.message);
    else throw error;
    process.exitCode = 1;
  }
}
