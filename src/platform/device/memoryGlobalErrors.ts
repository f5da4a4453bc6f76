// Uncaught errors that tests raise.
import type { GlobalErrorHandler, GlobalErrors } from './GlobalErrors.ts';

export interface MemoryGlobalErrors extends GlobalErrors {
  raise(error: unknown, isFatal: boolean): void;
}

const ignore: GlobalErrorHandler = () => {};

export function memoryGlobalErrors(): MemoryGlobalErrors {
  let handler = ignore;
  return {
    getHandler: () => handler,
    setHandler: (next) => void (handler = next),
    // Looks up the handler at the time of the call: an error goes to the one set last, or nowhere
    // while none was set.
    raise: (error, isFatal) => handler(error, isFatal),
  };
}
