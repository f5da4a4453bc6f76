// The phone's own side of the app, such as home-screen widgets, that works for the signed-in user without the screens.

export interface AuthManager {
  updateBaseUrl(url: string): void;
  /** Kept in memory only. */
  updateToken(token: string): void;
  updateUid(uid: string): void;
}
