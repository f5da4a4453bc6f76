// Renders again whenever a watched value changes. `current()` must give the same object until then.
import { useSyncExternalStore } from 'react';
import type { Watched } from './Watched.ts';

export function useWatched<T>(source: Watched<T>): T {
  return useSyncExternalStore(source.subscribe, source.current);
}
