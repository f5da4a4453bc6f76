// A browser keeps locks for all windows of the app. It frees those of a window that is gone.
import type { Windows } from './Windows.ts';

export const browserWindows: Windows = {
  inTurn: async (name, work) => navigator.locks.request(name, work),
};
