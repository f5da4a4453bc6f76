// The safe area for screens: a component renders again when the value that it picks changes.
import { reaction } from 'mobx';
import { useSyncExternalStore } from 'react';
import { type SafeAreaStore, safeAreaStore } from './safeAreaStore.ts';

const subscribe = (onChange: () => void) => reaction(() => Object.values(safeAreaStore), onChange);

/** `pick` gives a plain value, no new object: an object would differ each time. */
export const useSafeAreaStore = <T>(pick: (store: SafeAreaStore) => T): T =>
  useSyncExternalStore(subscribe, () => pick(safeAreaStore));
