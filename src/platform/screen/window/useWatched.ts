// Values that change by themselves, and the way in which components follow them.
import { useSyncExternalStore } from 'react';

/** Renders again whenever the value changes. `current()` must give the same object until then. */
export function useWatched<T>(source: Watched<T>): T {
  return useSyncExternalStore(source.subscribe, source.current);
}

/** A value that others follow: the shape of everything in the app's surroundings that changes by itself. */
export interface Watched<T> {
  current: () => T;
  /** Gives back the function that ends the listening. */
  subscribe: (listener: (value: T) => void) => () => void;
}
