// Runs what a person starts at a console. What they can put right themselves is said in one line, without a stack.
import { isDiskFull, StartError } from './StartError.ts';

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
