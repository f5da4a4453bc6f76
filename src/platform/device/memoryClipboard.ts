// A clipboard of the test's own.
import type { Clipboard } from './Clipboard.ts';

export function memoryClipboard(): Clipboard {
  let copied = '';
  return {
    async write(text) {
      copied = text;
      return true;
    },
    read: async () => copied,
  };
}
