// Follows a live collection in a component.
import { useCallback, useSyncExternalStore } from 'react';
import type { Results } from './Results.ts';

/** Gives another collection object after each change of the collection or of a record in it. */
export function useResults<Item>(results: Results<Item>): Results<Item> {
  const { $set: set } = results;
  const subscribe = useCallback(
    (onChange: () => void) => set.records.store.notifier.subscribe(set, onChange, false),
    [set],
  );
  return useSyncExternalStore(subscribe, () => results.current());
}
