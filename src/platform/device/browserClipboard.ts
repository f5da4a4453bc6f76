// The system clipboard, as far as the browser allows.
import type { Clipboard } from './Clipboard.ts';

// `navigator.clipboard` is missing on insecure addresses; that counts as a refusal, as the user's own "no" does.
export const browserClipboard: Clipboard = {
  async write(text) {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      return false;
    }
  },
  async read() {
    try {
      return await navigator.clipboard.readText();
    } catch {
      return null;
    }
  },
};
