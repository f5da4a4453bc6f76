// Names and measures that several subsystems share. Addresses and ids of the build stand in settings.ts.

/** What the server knows this app's platform as. */
export const PLATFORM = 'android';

// Keys of the key-value storage.
export const STORAGE_LAST_USERID = 'STORAGE_LAST_USERID';
export const HAS_SHOW_PRIVACY = 'HAS_SHOW_PRIVACY';
/** Misspelt for good: devices have stored their drawer page under it. */
export const STORAGE_DARWER_TYPE = 'STORAGE_DARWER_TYPE';
export const LAST_HANDLE_REMINDER = 'lastHandleReminder';

/** A key of the protected storage. In the key-value storage a token lies only until it can be protected. */
export const ACCESS_TOKEN = 'ACCESS_TOKEN';

// Events of `appEvents`.
/** Draws everything below the privacy gate anew: a soft restart. */
export const EVENT_REFRESH_APP = 'EVENT_REFRESH_APP';
export const EVENT_USER_CHANGED = 'EVENT_USER_CHANGED';

// Measures that scripts calculate with, in layout pixels. Everything else is styled by the tokens of the theme.
export const NAV_BAR_HEIGHT = 44;
export const MARGIN_8 = 8;
export const MARGIN_16 = 16;

/** The server takes no picture with more: it could draw no smaller copies of it. */
export const MOST_PICTURE_PIXELS = 64_000_000;

/** The pages that the home drawer can show. */
export const HomeDrawerType = {
  today: 'today',
  collection: 'collection',
  category: 'category',
  eisenhower: 'eisenhower',
  anniversary: 'anniversary',
  diary: 'diary',
} as const;
export type HomeDrawerType = (typeof HomeDrawerType)[keyof typeof HomeDrawerType];

/** A page with what it needs to open; its further fields belong to the page. */
export interface HomeDrawerPage {
  type: HomeDrawerType;
  [field: string]: unknown;
}

/** Where the quick create sheet was opened from. It chooses the words for the priorities. */
export const CreateTaskSource = {
  /** The lists and views. */
  HOME: 'home',
  /** The four-quadrant view. */
  EISENHOWER: 'eisenhower',
} as const;
export type CreateTaskSource = (typeof CreateTaskSource)[keyof typeof CreateTaskSource];

/** Where a floating view opens: first the side of its anchor, then the edge that lines up with the anchor's. */
export const VKFloatingViewPosition = {
  LEFT_TOP: 'left_top',
  LEFT_BOTTOM: 'left_bottom',
  RIGHT_TOP: 'right_top',
  RIGHT_BOTTOM: 'right_bottom',
  TOP_LEFT: 'top_left',
  TOP_RIGHT: 'top_right',
  BOTTOM_LEFT: 'bottom_left',
  BOTTOM_RIGHT: 'bottom_right',
} as const;
export type VKFloatingViewPosition = (typeof VKFloatingViewPosition)[keyof typeof VKFloatingViewPosition];
