// The size of the pane in which a component is drawn: the window, or a part of it where several stand side by side.
import { createContext, useContext } from 'react';
import { type Size, useWindowSize } from '#platform/screen/window/viewport.ts';

/** null outside every pane: there the window counts. */
export const PaneSizeContext = createContext<Size | null>(null);

export function usePaneSize(): Size {
  const window = useWindowSize();
  return useContext(PaneSizeContext) ?? window;
}
