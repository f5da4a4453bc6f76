// A clipboard of the test's own.
import type { Clipboard } from './Clipboard.ts';

export interface MemoryClipboard extends Clipboard {
  text: string;
  /** The system refuses every access while this is set. */
  isRefused: boolean;
}

export function memoryClipboard(): MemoryClipboard {
  const clipboard: MemoryClipboard = {
    text: '',
    isRefused: false,
    write(text) {
      if (!clipboard.isRefused) clipboard.text = text;
      return Promise.resolve(!clipboard.isRefused);
    },
    read: () => Promise.resolve(clipboard.isRefused ? null : clipboard.text),
  };
  return clipboard;
}
