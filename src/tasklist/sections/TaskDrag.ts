// One drag in a sectioned list, from the long press to the drop. It moves the copy under the finger and the rows that make
// room, without React.
import { EdgeScroll } from '#platform/screen/gestures/EdgeScroll.ts';
import type { DragPosition } from '#tasklist/drag/DragPosition.ts';
import { dropIndexAtContentY, type Drop } from './sectionSlots.ts';
import type { SteppingRows } from './SteppingRows.ts';

interface TaskDragStart {
  rows: SteppingRows;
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

export class TaskDrag {
  readonly #start: TaskDragStart;
  readonly #edgeScroll: EdgeScroll;
  readonly #listTop: number;
  /** From the row's upper edge to the finger. */
  readonly #grip: number;
  #fingerY: number;

  constructor(start: TaskDragStart) {
    const { rows, scroller, lifted, fingerY, bottomInset } = start;
    this.#start = start;
    this.#listTop = scroller.getBoundingClientRect().top;
    this.#grip = fingerY - this.#listTop + scroller.scrollTop - lifted.top;
    this.#fingerY = fingerY;
    rows.lift(lifted.index, lifted.marginTop + lifted.height);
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
    // Read before anything is written: afterwards it would cost a layout.
    const slot = dropIndexAtContentY(positions, scroller.scrollTop + y, lifted.index);
    floating.style.transform = `translate3d(0, ${y - this.#grip}px, 0)`;
    rows.moveTo(slot);
  };
}
