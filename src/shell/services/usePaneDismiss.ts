// How a page closes the pane in which it is the lowest: it has nothing to go back to there.
import { createContext, useContext } from 'react';

type Dismiss = () => void;

const PaneDismissContext = createContext<Dismiss | null>(null);

/** A pane that opens beside a list gives it to its pages. */
export const PaneDismissProvider = PaneDismissContext.Provider;

/** null outside such a pane. */
export const usePaneDismiss = (): Dismiss | null => useContext(PaneDismissContext);
