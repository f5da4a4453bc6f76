// How often the sheet around a piece of content has come to the front since it opened: 0 while it is not open, and outside
// sheets.
import { createContext } from 'react';

export const TrueSheetPresentationContext = createContext(0);
