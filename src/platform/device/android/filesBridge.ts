// What the phone keeps for the app in files of its own: the system may clear a page's storage when space runs out.

export interface FilesBridge {
  /** For a request to `/own/NAME?NUMBER`, which appends the text to that file. */
  handOver(number: string, text: string): void;
  text(key: string): string | null;
  setText(key: string, text: string): void;
  removeText(key: string): void;
}
