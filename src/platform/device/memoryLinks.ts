// Links that tests send, and a record of those that the app opens.
import type { Links } from './Links.ts';
import { listeners } from './listeners.ts';

export interface MemoryLinks extends Links {
  readonly opened: string[];
  initialUrl: string | null;
  /** Addresses that start with one of these can't be opened. */
  unknownPrefixes: string[];
  arrive(url: string): void;
}

export function memoryLinks(): MemoryLinks {
  const { subscribe, notify } = listeners<string>();
  const isKnown = (url: string) => !links.unknownPrefixes.some((prefix) => url.startsWith(prefix));
  const links: MemoryLinks = {
    opened: [],
    initialUrl: null,
    unknownPrefixes: [],
    canOpen: (url) => Promise.resolve(isKnown(url)),
    async open(url) {
      if (!isKnown(url)) throw new Error(`Nothing opens this address: ${url}`);
      links.opened.push(url);
    },
    getInitialUrl: () => links.initialUrl,
    subscribe,
    arrive: notify,
  };
  return links;
}
