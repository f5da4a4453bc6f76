// How a page closes the pane in which it is the lowest: it has nothing to go back to there.
import { createContext, useContext } from 'react';

export const PaneDismissContext = createContext<(() => void) | null>(null);

/** null outside such a pane. */
export const usePaneDismiss = (): (() => void) | null => useContext(PaneDismissContext);
