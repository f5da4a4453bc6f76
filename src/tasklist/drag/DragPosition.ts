// Where a row of a draggable list stands. Every such list describes its rows so.

interface Position<Type extends string, Data> {
  /** The record's id; a header's is its section's key. */
  readonly id: string;
  readonly key: string;
  readonly type: Type;
  readonly data: Data;
  /** Of the row itself, below its gap, in the list's content. */
  readonly top: number;
  /** The gap above the row. */
  readonly marginTop: number;
  readonly width: number;
  readonly height: number;
  /** Its place in the list. */
  readonly index: number;
  /** Can't be dragged, and nothing can be dropped on it. */
  readonly isIgnore: boolean;
}

/** A task or a list. */
export type RowPosition<Item = unknown> = Position<'task', Item>;

interface HeaderPosition<Section = unknown> extends Position<'header', Section> {
  /** Rows of the section, shown or not. */
  readonly count: number;
}

export type DragPosition<Item = unknown, Section = unknown> = RowPosition<Item> | HeaderPosition<Section>;

export const getCenterY = ({ top, height }: Pick<DragPosition, 'top' | 'height'>): number => top + height / 2;

/** The row at a place in the content, its gap included; beyond all rows the last. */
export function indexAtContentY(positions: readonly DragPosition[], y: number): number {
  let [first, end] = [0, Math.max(0, positions.length - 1)];
  while (first < end) {
    const middle = (first + end) >> 1;
    const { top, height } = positions[middle]!;
    if (top + height > y) end = middle;
    else first = middle + 1;
  }
  return first;
}
