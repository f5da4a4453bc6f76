// The window's size in layout pixels; an open keyboard does not change it.
import { useWatched } from './useWatched.ts';
import { viewport, type Size } from './viewport.ts';

export function useWindowSize(): Size {
  return useWatched(viewport.window);
}
