// Windows of the tests: whoever is given the same device is a window of it.
import type { Windows } from './Windows.ts';

export function memoryWindows(): Windows {
  let lastWork: Promise<unknown> = Promise.resolve();
  return {
    inTurn(_name, work) {
      const done = lastWork.then(work);
      lastWork = done.catch(() => {});
      return done;
    },
  };
}
