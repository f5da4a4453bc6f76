// One drag in a list, from the long press to the drop. It moves the copy under the finger and has the other rows make room,
// without React.
import { EdgeScroll } from '#platform/screen/gestures/EdgeScroll.ts';
import type { DragPosition } from './DragPosition.ts';
import type { Drop } from './dropSlot.ts';

/** Where the finger and the centre of the dragged row are, in the list's content. */
type MakeRoom = (fingerY: number, centerY: number) => void;

/** Lets the other rows of a list make room for the dragged one. */
export interface RoomMaker {
  /** Gives what is called for every place that the row comes to. */
  lift(positions: readonly DragPosition[], lifted: DragPosition): MakeRoom;
  /** Puts all rows back at once. */
  drop(): Drop;
}

interface RowDragStart {
  room: RoomMaker;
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

export class RowDrag {
  readonly #start: RowDragStart;
  readonly #makeRoom: MakeRoom;
  readonly #edgeScroll: EdgeScroll;
  readonly #listTop: number;
  /** From the row's upper edge to the finger. */
  readonly #grip: number;
  #fingerY: number;

  constructor(start: RowDragStart) {
    const { room, scroller, positions, lifted, fingerY, bottomInset } = start;
    this.#start = start;
    this.#listTop = scroller.getBoundingClientRect().top;
    this.#grip = fingerY - this.#listTop + scroller.scrollTop - lifted.top;
    this.#fingerY = fingerY;
    this.#makeRoom = room.lift(positions, lifted);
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
    return this.#start.room.drop();
  }

  #draw = () => {
    const { scroller, floating, lifted } = this.#start;
    const y = this.#fingerY - this.#listTop;
    // Read before anything is written: afterwards it would cost a layout.
    const contentY = scroller.scrollTop + y;
    floating.style.transform = `translate3d(0, ${y - this.#grip}px, 0)`;
    this.#makeRoom(contentY, contentY - this.#grip + lifted.height / 2);
  };
}
