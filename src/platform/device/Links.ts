// Addresses that other programs open.

export interface Links {
  canOpen(url: string): Promise<boolean>;
  open(url: string): Promise<void>;
  /** The link that started the app, if one did. */
  getInitialUrl(): string | null;
  /** Links that arrive while the app runs. */
  subscribe(listener: (url: string) => void): () => void;
}
