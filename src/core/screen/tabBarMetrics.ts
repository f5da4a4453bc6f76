// Measures and labels of the tab bar: in a narrow window a pill that floats over the content. Layout pixels.

const TAB_PILL_HEIGHT = 62;
/** Between the pill and the bottom inset. */
const TAB_PILL_BOTTOM_GAP = 21;
const TAB_PILL_TOP_GAP = 6;

/** Covered by the bar, above the bottom inset. */
const DEFAULT_TABBAR_HEIGHT = TAB_PILL_HEIGHT + TAB_PILL_BOTTOM_GAP;
/** Kept free by the content, above the bottom inset. */
const TAB_CONTENT_CLEARANCE = DEFAULT_TABBAR_HEIGHT + TAB_PILL_TOP_GAP;

export const TAB_ICON_SIZE = 25;

export const TAB_ROUTE_LABEL = { Home: '首页', Week: '周', Month: '月', Mine: '我的' } as const;
export const TAB_ICON_LABEL = { home: '首页', week: '周', month: '月', mine: '我的' } as const;

export const tabBarContentInset = (extra = 0): number => TAB_CONTENT_CLEARANCE + extra;
