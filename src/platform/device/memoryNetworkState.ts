// Network state that tests set.
import { listeners } from './listeners.ts';
import type { NetworkState, NetworkStatus } from './NetworkState.ts';

export interface MemoryNetworkState extends NetworkState {
  set(isConnected: boolean): void;
}

export function memoryNetworkState(): MemoryNetworkState {
  let isConnected = true;
  const { subscribe, notify } = listeners<NetworkStatus>();
  return {
    fetch: () => Promise.resolve({ isConnected }),
    subscribe,
    set(next) {
      // Only a real change is told. The state starts as true, so a first set(true) tells nobody,
      // while set(false) is stored before the notice and a listener that fetches already gets
      // false.
      if (next === isConnected) return;
      isConnected = next;
      notify({ isConnected });
    },
  };
}
