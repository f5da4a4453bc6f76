// Heights and gaps of draggable rows, in layout pixels. `CELL_HEIGHT` of the app's cells and bars is another one.

export const CELL_HEIGHT = 40;
/** Of a task that shows its detail. */
export const CELL_HEIGHT_DETAIL = 60;
export const DRAWER_CATEGORY_CELL_HEIGHT = 44;
export const HEADER_HEIGHT = 26;
/** Above each row, and above each header but the first. */
export const MARGIN_V = 10;

/** Rows of the small lists in the week and in the quadrants; there a second line can tell the time. */
export const DraggerWeekCellHeight = 24;
export const DraggerWeekCellTimeHeight = 14;
