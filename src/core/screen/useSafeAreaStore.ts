// The safe area for screens: a component renders again when the value that it picks changes.
import { type SafeAreaStore, safeAreaStore } from './safeAreaStore.ts';
import { useObserved } from './useObserved.ts';

/** One value a call: the store as a whole is always the same object, and its changes would go unseen. */
export const useSafeAreaStore = <T extends number | boolean>(pick: (store: SafeAreaStore) => T): T =>
  useObserved(() => pick(safeAreaStore));
