// The system clipboard.

export interface Clipboard {
  /** False when the system refuses. */
  write(text: string): Promise<boolean>;
  /** null when the system refuses. */
  read(): Promise<string | null>;
}
