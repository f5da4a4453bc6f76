// Where an element stands in the window: what a menu that opens beside its button needs.

export interface Frame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** null for an element that is not laid out. */
export function measureInWindow(element: HTMLElement | null): Frame | null {
  if (!element || element.getClientRects().length === 0) return null;
  const { x, y, width, height } = element.getBoundingClientRect();
  return { x, y, width, height };
}
