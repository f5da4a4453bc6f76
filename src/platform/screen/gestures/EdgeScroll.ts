// Scrolls a list by itself while a dragged row is held near its upper or lower edge.

interface EdgeScrollOptions {
  /** Height of the zones at either edge. In a short list they must leave room between them, or it never rests. */
  zone?: number;
  /** Height of the bars that cover the list's lower edge. */
  bottomInset?: number;
  /** The content has moved under the resting finger. */
  onScrolled: () => void;
}

const ZONE = 72;
const SLOWEST = 4; // pixels per frame

/** Whether what is held at `viewportY` scrolls the list: -1 to its start, 1 to its end, 0 not at all. */
function edgeDirection(viewportY: number, containerH: number, zone: number): -1 | 0 | 1 {
  if (containerH <= 0) return 0;
  if (viewportY < zone) return -1;
  return viewportY > containerH - zone ? 1 : 0;
}

/** Pixels for one frame: the deeper in the zone, or beyond the edge, the faster. */
function edgeScrollStep(y: number, height: number, zone: number): number {
  const direction = edgeDirection(y, height, zone);
  const depth = direction < 0 ? zone - y : y - (height - zone);
  return direction * Math.max(SLOWEST, Math.round(depth / 4));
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
    const { zone = ZONE, bottomInset = 0, onScrolled } = this.#options;
    const scroller = this.#scroller;
    const y = this.#fingerY - scroller.getBoundingClientRect().top;
    const before = scroller.scrollTop;
    scroller.scrollTop += edgeScrollStep(y, scroller.clientHeight - bottomInset, zone);
    if (scroller.scrollTop !== before) onScrolled();
    this.#frame = requestAnimationFrame(this.#scroll);
  };
}
