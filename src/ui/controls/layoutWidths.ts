// Widths that several layouts share, in layout pixels.

/** The column of icons at the side of a wide window, and the sidebar that takes its place in a wider one. */
export const NAV_RAIL_WIDTH = 88;
export const WIDE_SIDEBAR_WIDTH = 280;
/** The home drawer in a wide window. */
export const HOME_SIDEBAR_WIDTH = 320;
/** The widest column over which text runs. */
export const READABLE_MAX_WIDTH = 680;
export const SHEET_MAX_WIDTH = 560;

/** A phone's pane, beyond which a grid gets further columns. */
const PHONE_PANE_WIDTH = 480;

/** `baseColumns` on a phone; in a wider pane as many more as keep the cards about that size. */
export const getGridColumns = (paneWidth: number, baseColumns: number): number =>
  Math.max(baseColumns, Math.floor((paneWidth / PHONE_PANE_WIDTH) * baseColumns));
