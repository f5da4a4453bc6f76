// The rows of a list that step aside for a dragged one. No React: only transforms are written.
// Where the dragged row lands is what the screen shows, never a sum worked out apart from it.

/** Lengths in pixels, places in the list's content. */
export interface ShiftingRow {
  readonly key: string;
  readonly top: number;
  readonly height: number;
  /** The gap above the row, which travels with it. */
  readonly marginTop: number;
}

const REST = 0;
const UP = -1;
const DOWN = 1;

export class ShiftingRows {
  readonly #elements = new Map<string, HTMLElement>();
  /** As they were when the row was lifted: what a sync changes meanwhile waits until the drop. */
  #rows: readonly ShiftingRow[] = [];
  #lifted = -1;
  #shifts = new Int8Array();

  /** For each row's `ref`. A row that appears during a drag takes its place at once. */
  register(key: string, element: HTMLElement): () => void {
    this.#elements.set(key, element);
    const index = this.#lifted < 0 ? -1 : this.#rows.findIndex((row) => row.key === key);
    if (index === this.#lifted) element.toggleAttribute('data-lifted', index >= 0);
    else if (index >= 0) this.#place(index, false);
    return () => {
      if (this.#elements.get(key) === element) this.#elements.delete(key);
    };
  }

  /** Marks the row's element with `data-lifted`, for the list's style. */
  lift(rows: readonly ShiftingRow[], index: number): void {
    this.#rows = rows;
    this.#lifted = index;
    this.#shifts = new Int8Array(rows.length);
    this.#elements.get(rows[index]!.key)?.setAttribute('data-lifted', '');
  }

  /** `center` of the dragged row in the content; true when a row stepped aside or back. */
  moveTo(center: number): boolean {
    let hasChanged = false;
    for (const [index, row] of this.#rows.entries()) {
      if (index === this.#lifted) continue;
      const { upper, lower, upward } = this.#placesOf(index);
      const isUp = this.#shifts[index] === upward;
      // The row turns where its own middle is now, so between the two places lies a band in which nothing flickers.
      const shallBeUp = isUp ? center > upper + row.height / 2 : center >= lower + row.height / 2;
      if (shallBeUp === isUp) continue;
      this.#shifts[index] = shallBeUp ? upward : upward + DOWN;
      this.#place(index, true);
      hasChanged = true;
    }
    return hasChanged;
  }

  /** The index whose place the dragged row takes: that of the furthest row that made room. */
  get slot(): number {
    const highest = this.#shifts.indexOf(DOWN);
    return highest >= 0 ? highest : Math.max(this.#lifted, this.#shifts.lastIndexOf(UP));
  }

  /** Puts everything back without a transition; draw the new order in the same frame. */
  drop(): { from: number; to: number } {
    const result = { from: this.#lifted, to: this.slot };
    for (const element of this.#elements.values()) {
      element.removeAttribute('data-lifted');
      element.style.transition = '';
      element.style.transform = '';
    }
    this.#lifted = -1;
    this.#rows = [];
    this.#shifts = new Int8Array();
    return result;
  }

  /** The two places of a row, and the shift that means the upper one. */
  #placesOf(index: number): { upper: number; lower: number; upward: number } {
    const row = this.#rows[index]!;
    const dragged = this.#rows[this.#lifted]!;
    if (index < this.#lifted)
      return { upper: row.top, lower: row.top + row.marginTop + dragged.height, upward: REST };
    return { upper: row.top - dragged.marginTop - dragged.height, lower: row.top, upward: UP };
  }

  #place(index: number, isAnimated: boolean): void {
    const row = this.#rows[index]!;
    const element = this.#elements.get(row.key);
    if (!element) return;
    const { upper, lower, upward } = this.#placesOf(index);
    const top = this.#shifts[index] === upward ? upper : lower;
    element.style.transition = isAnimated ? 'transform var(--d-shift) var(--ease-out)' : 'none';
    element.style.transform = top === row.top ? '' : `translate3d(0, ${top - row.top}px, 0)`;
  }
}
