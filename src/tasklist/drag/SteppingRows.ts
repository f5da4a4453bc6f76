// The drawn rows of a long list, which step aside for a dragged one. Each move costs as much as there are rows in sight,
// not in the list. Which slot the dragged row has is decided elsewhere.
import type { Drop } from './dropSlot.ts';

interface Lifted extends Drop {
  /** The dragged row with the gap above it. */
  readonly length: number;
}

/** How far a row moves down, up when negative, so that the slot `to` becomes free. */
function rowShift(index: number, { from, to, length }: Lifted): number {
  if (from < index && index <= to) return -length;
  return to <= index && index < from ? length : 0;
}

export class SteppingRows {
  readonly #indexes = new Map<HTMLElement, number>();
  #lifted: Lifted | null = null;

  /** For each row's `ref`. A row that appears during a drag stands in its place at once. */
  register(element: HTMLElement, index: number): () => void {
    this.#indexes.set(element, index);
    if (this.#lifted) place(element, rowShift(index, this.#lifted), false);
    return () => void this.#indexes.delete(element);
  }

  lift(from: number, length: number): void {
    this.#lifted = { from, to: from, length };
  }

  moveTo(slot: number): void {
    const before = this.#lifted;
    if (!before || before.to === slot) return;
    const after = { ...before, to: slot };
    this.#lifted = after;
    for (const [element, index] of this.#indexes) {
      const shift = rowShift(index, after);
      if (shift !== rowShift(index, before)) place(element, shift, true);
      // What is left of the dragged row would shine through the one that takes its place.
      if (index === before.from) element.style.visibility = slot === index ? '' : 'hidden';
    }
  }

  /** Puts everything back without a transition. */
  drop(): Drop {
    const { from, to } = this.#lifted!;
    this.#lifted = null;
    for (const element of this.#indexes.keys()) {
      place(element, 0, false);
      element.style.visibility = '';
    }
    return { from, to };
  }
}

function place(element: HTMLElement, shift: number, isAnimated: boolean): void {
  element.style.transition = isAnimated ? 'transform var(--d-shift) var(--ease-out)' : '';
  element.style.transform = shift === 0 ? '' : `translate3d(0, ${shift}px, 0)`;
}
