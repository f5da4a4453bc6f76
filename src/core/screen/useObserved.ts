// A value that MobX stores hold, for a component that is no observer: it renders again when the value changes.
import { reaction } from 'mobx';
import { useCallback, useSyncExternalStore } from 'react';

/** `read` gives a plain value, or an object that the store itself replaces: a new one each time would never come to rest. */
export function useObserved<T>(read: () => T): T {
  const subscribe = useCallback((onChange: () => void) => reaction(read, onChange), [read]);
  return useSyncExternalStore(subscribe, read);
}
