// What the layers above do for those below. `shell/` fills each of these once at start.
import type { Database } from '#platform/objectdb/Database.ts';
import { port } from '#platform/port.ts';

/** "refused": the server said no. "unreachable": no answer, so nothing may be concluded from it. */
export type RenewalResult = 'renewed' | 'refused' | 'unreachable';

/** Who is signed in, and what happens to a refused token. The accounts own the far side. */
export const session = port<{
  /** Empty while nobody is signed in. */
  getUid(): string;
  getToken(): string;
  isCurrentUserGuest(): boolean;
  /** Joins the renewal in flight, if there is one. A visitor who is signing in may be one whom the server doesn't know. */
  tryRenewAccessToken(isSigningIn: boolean): Promise<RenewalResult>;
  /** For a session that the server refuses: nothing waits for an upload. */
  logoutUser(): Promise<void>;
}>('session');

export interface ToastContent {
  text1?: string;
  text2?: string;
  /** Milliseconds; absent: the kind's own time. */
  visibilityTime?: number;
}

/** Short messages over the screen, for code below the screens. */
export const toast = port<{
  error(content: ToastContent): void;
  success(content: ToastContent): void;
  info(content: ToastContent): void;
}>('toast');

/** The main navigator, for code that is no screen. What is asked of it before it is on the screen is dropped. */
export const navigation = port<{ navigate(route: string, params?: object): void }>('navigation');

/** What follows the open database: the watcher that uploads changes, and the clean-up of shared lists that were left. */
export const syncWatchers = port<{
  watchChanges(database: Database): void;
  reinitializeListCleanup(database: Database): void;
}>('syncWatchers');

/** The fifteen colour roles of a theme. */
export interface ThemeColors {
  main: string;
  tips: string;
  tips2: string;
  bg: string;
  bgSecondary: string;
  bgTertiary: string;
  bgStrong: string;
  card: string;
  lightGray: string;
  midGray: string;
  gray: string;
  placeholder: string;
  warn: string;
  title: string;
  subTitle: string;
}

/** The built-in palettes, which the theme engine owns. */
export const palettes = port<{
  /** The palette of that id, else the main one. */
  getPalette(themeId: number | null, isDark: boolean): ThemeColors;
}>('palettes');

/**
 * The stores that live as long as the signed-in user's screens. Empty here: whoever makes a store declares it by merging into
 * this interface, so that core names no screen.
 */
export interface StoreContext {}
