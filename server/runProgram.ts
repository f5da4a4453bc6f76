// Runs what a person starts at a console. What they can put right themselves is said in one line, without a stack.
import { StartError } from './StartError.ts';

export async function runProgram(program: () => void | Promise<void>): Promise<void> {
  try {
    await program();
  } catch (error) {
    if (!(error instanceof StartError)) throw error;
    console.error(error.message);
    process.exitCode = 1;
  }
}
