// The signed-in account for screens: a component renders again when the value that it reads changes.
import { useObserved } from '#core/screen/useObserved.ts';
import { userStore } from './userStore.ts';

export const useQbid = (): string => useObserved(() => userStore.qbid);
export const useHasAccount = (): boolean => useObserved(() => userStore.hasAccount);
export const useHasHydrated = (): boolean => useObserved(() => userStore.hasHydrated);
export const useIsUnreadable = (): boolean => useObserved(() => userStore.isUnreadable);
