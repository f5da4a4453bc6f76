// Something that the person who starts a program of the server can put right. `runProgram` shows it.

export class StartError extends Error {
  override name = 'StartError';
}
