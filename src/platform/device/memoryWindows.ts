// Windows of the tests: whoever is given the same device is a window of it.
import { listeners } from './listeners.ts';
import type { Windows } from './Windows.ts';

export function memoryWindows(): Windows {
  const { subscribe, notify } = listeners<string>();
  let lastWork: Promise<unknown> = Promise.resolve();
  return {
    inTurn(_name, work) {
      const done = lastWork.then(work);
      lastWork = done.catch(() => {});
      return done;
    },
    tell: notify,
    subscribe: (topic, listener) =>
      subscribe((told) => {
        if (told === topic) listener();
      }),
  };
}
