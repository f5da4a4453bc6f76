// How often the sheet around a piece of content has come to the front since it opened. Both are 0 while it is not open, and
// outside sheets.
import { createContext } from 'react';

/** Counts from the first moment on: a field that starts afresh then takes nothing from a user who types at once. */
export const TrueSheetPresentationContext = createContext(0);

/** Counts when the sheet has come to rest in front, and may open the keyboard. */
export const TrueSheetFocusContext = createContext(0);
