// The signed-in account for screens: a component renders again when the value that it reads changes.
import { reaction } from 'mobx';
import { useCallback, useSyncExternalStore } from 'react';
import { userStore } from './userStore.ts';

/** `pick` gives one value and stays the same function from one render to the next. */
function useUserStore<T>(pick: () => T): T {
  const subscribe = useCallback((onChange: () => void) => reaction(pick, onChange), [pick]);
  return useSyncExternalStore(subscribe, pick);
}

const qbid = () => userStore.qbid;
const hasAccount = () => userStore.hasAccount;
const hasHydrated = () => userStore.hasHydrated;

export const useQbid = (): string => useUserStore(qbid);
export const useHasAccount = (): boolean => useUserStore(hasAccount);
export const useHasHydrated = (): boolean => useUserStore(hasHydrated);
