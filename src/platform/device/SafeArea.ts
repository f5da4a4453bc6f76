// Edges of the window that the system covers, in layout pixels.

export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

export interface SafeArea {
  current(): Insets;
  subscribe(listener: (insets: Insets) => void): () => void;
}
