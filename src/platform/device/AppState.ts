// Whether the user has the app before them.

/** "inactive": a system sheet lies over the app; only some phones tell. */
export type AppStateValue = 'active' | 'inactive' | 'background';

export interface AppState {
  current(): AppStateValue;
  /** Gives back the function that ends the listening. */
  subscribe(listener: (state: AppStateValue) => void): () => void;
  /** Closes the app; false where the device does not let an app close itself. */
  exit(): boolean;
}
