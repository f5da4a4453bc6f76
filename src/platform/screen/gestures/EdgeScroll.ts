// Scrolls a list by itself while a dragged row is held near its upper or lower edge.

interface EdgeScrollOptions {
  /** Height of the bars that cover the list's lower edge. */
  bottomInset?: number;
  /** The content has moved under the resting finger. */
  onScrolled: () => void;
}

/** Height of the zones at either edge. */
const ZONE = 72;
const SLOWEST = 4; // pixels per frame

/** Pixels for one frame: the deeper in the zone, or beyond the edge, the faster. */
function edgeScrollStep(y: number, height: number): number {
  if (y < ZONE) return -Math.max(SLOWEST, Math.round((ZONE - y) / 4));
  const depth = y - (height - ZONE);
  return depth > 0 ? Math.max(SLOWEST, Math.round(depth / 4)) : 0;
}

export class EdgeScroll {
  readonly #scroller: HTMLElement;
  readonly #options: EdgeScrollOptions;
  #fingerY: number;
  #frame: number;

  /** Starts with the drag; `fingerY` is the finger's place in the window. */
  constructor(scroller: HTMLElement, fingerY: number, options: EdgeScrollOptions) {
    this.#scroller = scroller;
    this.#fingerY = fingerY;
    this.#options = options;
    this.#frame = requestAnimationFrame(this.#scroll);
  }

  follow(fingerY: number): void {
    this.#fingerY = fingerY;
  }

  stop(): void {
    cancelAnimationFrame(this.#frame);
  }

  #scroll = () => {
    const { bottomInset = 0, onScrolled } = this.#options;
    const scroller = this.#scroller;
    const y = this.#fingerY - scroller.getBoundingClientRect().top;
    const before = scroller.scrollTop;
    scroller.scrollTop += edgeScrollStep(y, scroller.clientHeight - bottomInset);
    if (scroller.scrollTop !== before) onScrolled();
    this.#frame = requestAnimationFrame(this.#scroll);
  };
}
