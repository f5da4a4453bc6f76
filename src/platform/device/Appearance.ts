// The system's light or dark setting, with an override by the app.

export type ColorScheme = 'light' | 'dark';

export interface Appearance {
  current(): ColorScheme;
  /** null follows the system again. */
  override(scheme: ColorScheme | null): void;
  subscribe(listener: (scheme: ColorScheme) => void): () => void;
}
