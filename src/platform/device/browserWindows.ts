// Locks and messages between the windows of a browser.
import type { Windows } from './Windows.ts';

export function browserWindows(): Windows {
  const channel = new BroadcastChannel('windows');
  return {
    inTurn: async (name, work) => navigator.locks.request(name, work),
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has no target
    tell: (topic) => channel.postMessage(topic),
    subscribe(topic, listener) {
      const hear = ({ data }: MessageEvent) => {
        if (data === topic) listener();
      };
      channel.addEventListener('message', hear);
      return () => channel.removeEventListener('message', hear);
    },
  };
}
