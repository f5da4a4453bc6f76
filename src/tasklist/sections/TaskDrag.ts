// One drag in a sectioned list, from the long press to the drop. It moves the copy under the finger and the rows that make
// room, without React.
import { EdgeScroll } from '#platform/screen/EdgeScroll.ts';
import type { ShiftingRow, ShiftingRows } from '#platform/screen/ShiftingRows.ts';
import type { DragPosition } from '../drag/DragPosition.ts';
import { indexAtContentY, snapDropIndex, type Drop } from './sectionSlots.ts';

interface TaskDragStart {
  rows: ShiftingRows;
  scroller: HTMLElement;
  /** The copy of the dragged row, at the scroller's upper edge. */
  floating: HTMLElement;
  positions: readonly DragPosition[];
  lifted: DragPosition;
  /** The finger's place in the window. */
  fingerY: number;
  /** Height of the bars over the list's lower edge. */
  bottomInset: number;
}

/**
 * `ShiftingRows` moves rows aside by where they stand. Here the finger has already chosen a slot: it gets the rows a good
 * way apart, so that a place names exactly one of them.
 */
const APART = 1000;

export const spreadRows = (positions: readonly DragPosition[], from: number): ShiftingRow[] =>
  positions.map(({ key, marginTop, height }, index) => ({
    key,
    marginTop,
    top: index * APART,
    height: index === from ? height : 0,
  }));

export const moveToSlot = (rows: ShiftingRows, slot: number): void => void rows.moveTo(slot * APART);

export class TaskDrag {
  readonly #start: TaskDragStart;
  readonly #edgeScroll: EdgeScroll;
  readonly #listTop: number;
  /** From the row's upper edge to the finger. */
  readonly #grip: number;
  #fingerY: number;
  #slot: number;

  constructor(start: TaskDragStart) {
    const { rows, scroller, positions, lifted, fingerY, bottomInset } = start;
    this.#start = start;
    this.#listTop = scroller.getBoundingClientRect().top;
    this.#grip = fingerY - this.#listTop + scroller.scrollTop - lifted.top;
    this.#fingerY = fingerY;
    this.#slot = lifted.index;
    rows.lift(spreadRows(positions, lifted.index), lifted.index);
    this.#edgeScroll = new EdgeScroll(scroller, fingerY, { bottomInset, onScrolled: this.#draw });
    this.#draw();
  }

  follow(fingerY: number): void {
    this.#fingerY = fingerY;
    this.#edgeScroll.follow(fingerY);
    this.#draw();
  }

  /** The rows are back in their places then. */
  end(): Drop {
    this.#edgeScroll.stop();
    return this.#start.rows.drop();
  }

  #draw = () => {
    const { rows, scroller, floating, positions, lifted } = this.#start;
    const y = this.#fingerY - this.#listTop;
    floating.style.transform = `translate3d(0, ${y - this.#grip}px, 0)`;
    const slot = snapDropIndex(positions, indexAtContentY(positions, scroller.scrollTop + y), lifted.index);
    if (slot !== this.#slot) moveToSlot(rows, slot);
    this.#slot = slot;
  };
}
