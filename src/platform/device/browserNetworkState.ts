// What the browser knows of the network.
import type { NetworkState } from './NetworkState.ts';

/**
 * Reads `navigator.onLine` afresh on request and on each online or offline event.
 */
const current = () => ({ isConnected: navigator.onLine });

export const browserNetworkState: NetworkState = {
  fetch: () => Promise.resolve(current()),
  subscribe(listener) {
    // Both removals need this same function object; a new arrow function would remove nothing.
    const report = () => listener(current());
    window.addEventListener('online', report);
    window.addEventListener('offline', report);
    return () => {
      window.removeEventListener('online', report);
      window.removeEventListener('offline', report);
    };
  },
};
