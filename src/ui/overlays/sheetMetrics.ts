// What callers must know of a sheet's measures, in layout pixels.

/** For whoever works out the height of a sheet with a grabber. */
export const BOTTOM_SHEET_HANDLE_HEIGHT = 24;
/** Free above the content of a sheet with a grabber. */
export const TRUE_SHEET_CONTENT_TOP_INSET = 24;
