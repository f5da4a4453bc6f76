// One drag over several short lists, from the long press to the drop. It moves the copy under the finger, finds the list
// below it and has the other rows make room, without React.
import { Shared } from '#core/shared/Shared.ts';
import { EdgeScroll } from '#platform/screen/gestures/EdgeScroll.ts';
import type { Frame } from '#platform/screen/window/measureInWindow.ts';
import { getCenterY, type DragPosition } from './DragPosition.ts';
import type { SteppingRows } from './SteppingRows.ts';

/** A point on the edge is outside. */
const cellInBarrier = (centerX: number, centerY: number, { x, y, width, height }: Frame): boolean =>
  centerX > x && centerX < x + width && centerY > y && centerY < y + height;

/** The first frame that holds the point; -1 without one. */
export const findBarrierIndex = (centerX: number, centerY: number, barriers: readonly Frame[]): number =>
  barriers.findIndex((frame) => cellInBarrier(centerX, centerY, frame));

/** Where the dragged row is in its list's content: it follows the finger and the scrolling. */
export const contentYOf = (
  originContentY: number,
  translationY: number,
  scrollY: number,
  originScroll: number,
): number => originContentY + translationY + (scrollY - originScroll);

/** `mask` has 0 for each row that can be moved; -1 without one. */
export const lastMovableIndex = (mask: readonly number[]): number => mask.lastIndexOf(0);

/** The place that the row `active` of the list `barrier` takes: its own while it is over another list. */
export function nextHover(
  contentY: number,
  active: number,
  barrier: number,
  activeBarrier: number,
  mask: readonly number[],
  rowHeight: number,
): number {
  const last = lastMovableIndex(mask);
  if (last < 0 || (activeBarrier !== barrier && activeBarrier !== -1)) return active;
  // Lists are in the order of their tasks' states: what can't be moved stands above or below all the rest.
  return Math.min(last, Math.max(mask.indexOf(0), Math.floor(contentY / rowHeight)));
}

/** A list for as long as it is on show. */
export interface DragList<Position extends DragPosition = DragPosition> {
  /** What is dropped on it goes to the list. It has `data-hovered` while a dragged row is over it. */
  readonly card: HTMLElement;
  readonly scroller: HTMLElement;
  readonly rows: SteppingRows;
  /** All rows are of the same height, without gaps. */
  readonly positions: readonly Position[];
}

interface Point {
  readonly x: number;
  readonly y: number;
}

interface ListsDragStart {
  /** By their numbers. */
  lists: ReadonlyMap<number, DragList>;
  /** The list of the dragged row. */
  barrierIndex: number;
  lifted: DragPosition;
  /** The copy of the dragged row. */
  floating: HTMLElement;
  /** In the window. */
  finger: Point;
}

/** Styles leave out what would slow down the frames of a drag. */
const markCarrying = (isOn: boolean) => document.documentElement.toggleAttribute('data-carrying', isOn);

/** Milliseconds after a drop: long enough for slow phones, and no next drag begins sooner. */
const DROP_SHOWN = 200;

export class ListsDrag {
  readonly #start: ListsDragStart;
  readonly #own: DragList;
  readonly #barriers: readonly number[];
  readonly #frames: readonly DOMRect[];
  readonly #mask: readonly number[];
  readonly #originScroll: number;
  /** Of the dragged row, in the window. */
  readonly #originCenter: Point;
  #travel: Point = { x: 0, y: 0 };
  #hover: number;
  /** The list under the dragged row, -1 between the lists. */
  #activeBarrier = -1;
  /** The same, but between the lists the one from which the row comes. */
  #lastBarrier: number;
  #edgeScroll: EdgeScroll | null = null;

  constructor(start: ListsDragStart) {
    const { lists, barrierIndex, lifted, floating } = start;
    this.#start = start;
    this.#own = lists.get(barrierIndex)!;
    this.#barriers = [...lists.keys()];
    this.#frames = Array.from(lists.values(), ({ card }) => card.getBoundingClientRect());
    const { scroller, rows, positions } = this.#own;
    this.#mask = positions.map(({ isIgnore }) => Number(isIgnore));
    this.#hover = lifted.index;
    this.#lastBarrier = barrierIndex;
    this.#originScroll = scroller.scrollTop;
    const { left, top, width } = scroller.getBoundingClientRect();
    const rowTop = top + lifted.top - this.#originScroll;
    this.#originCenter = { x: left + width / 2, y: rowTop + lifted.height / 2 };

    const ground = floating.offsetParent!.getBoundingClientRect();
    floating.style.left = `${left - ground.left}px`;
    floating.style.top = `${rowTop - ground.top}px`;
    floating.style.width = `${width}px`;
    markCarrying(true);
    rows.lift(lifted.index, lifted.height);
    Shared.triggerFeedback();
    this.#draw();
  }

  follow({ x, y }: Point): void {
    const { finger } = this.#start;
    this.#travel = { x: x - finger.x, y: y - finger.y };
    if (this.#draw()) Shared.triggerFeedback();
  }

  /** The rows are back in their places then. Between the lists the row counts as dropped on its own one. */
  end(): { from: number; to: number; endBarrierIndex: number } {
    const endBarrierIndex = this.#activeBarrier === -1 ? this.#start.barrierIndex : this.#activeBarrier;
    this.#enter(-1);
    this.#edgeScroll?.stop();
    // What was left out costs a long frame, which must not delay the one that shows the drop.
    setTimeout(() => markCarrying(false), DROP_SHOWN);
    return { ...this.#own.rows.drop(), endBarrierIndex };
  }

  /** True when another place is free now. */
  #draw = (): boolean => {
    const { barrierIndex, lifted, floating } = this.#start;
    const { scroller, rows } = this.#own;
    const { x, y } = this.#travel;
    // Read before anything is written: afterwards it would cost a layout.
    const scrollY = scroller.scrollTop;
    const center = { x: this.#originCenter.x + x, y: this.#originCenter.y + y };
    this.#enter(this.#findBarrier(center));
    this.#scrollAt(center.y);
    floating.style.transform = `translate3d(${x}px, ${y}px, 0)`;
    const contentY = contentYOf(getCenterY(lifted), y, scrollY, this.#originScroll);
    const hover = nextHover(
      contentY,
      lifted.index,
      barrierIndex,
      this.#activeBarrier,
      this.#mask,
      lifted.height,
    );
    const hasChanged = hover !== this.#hover;
    this.#hover = hover;
    rows.moveTo(hover);
    return hasChanged;
  };

  /** A row that is held at its first characters has its middle beside the card to which the finger points. */
  #findBarrier(center: Point): number {
    const { finger } = this.#start;
    const points = [center, { x: finger.x + this.#travel.x, y: finger.y + this.#travel.y }];
    const found = points.map(({ x, y }) => findBarrierIndex(x, y, this.#frames)).find((index) => index >= 0);
    return found === undefined ? -1 : this.#barriers[found]!;
  }

  #enter(barrier: number): void {
    if (barrier === this.#activeBarrier) return;
    const { lists } = this.#start;
    lists.get(this.#activeBarrier)?.card.removeAttribute('data-hovered');
    lists.get(barrier)?.card.setAttribute('data-hovered', '');
    this.#activeBarrier = barrier;
    if (barrier === -1) return;
    this.#lastBarrier = barrier;
    Shared.triggerFeedback();
  }

  /** The list stands still while its row is over another one, or has left that one and passes by. */
  #scrollAt(y: number): void {
    const { barrierIndex, lifted } = this.#start;
    const { top, bottom } = this.#frames[this.#barriers.indexOf(barrierIndex)]!;
    const isNear = y > top - lifted.height && y < bottom + lifted.height;
    if (isNear && this.#lastBarrier === barrierIndex) {
      const options = { zone: lifted.height, onScrolled: this.#draw };
      this.#edgeScroll ??= new EdgeScroll(this.#own.scroller, y, options);
      this.#edgeScroll.follow(y);
    } else {
      this.#edgeScroll?.stop();
      this.#edgeScroll = null;
    }
  }
}
