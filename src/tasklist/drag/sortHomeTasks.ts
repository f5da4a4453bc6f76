// Describes a drop in a list of positions: what moves, what it passes, and between which sections.
import { getDropPlacement, type DropPlacement } from '#tasks/order/dropPlacement.ts';
import type { DragPosition } from './DragPosition.ts';

export interface DropSortResult<Item = unknown> {
  /** The row moves towards the top. */
  isUpper: boolean;
  draggerItem: DragPosition<Item>;
  /** What the row passes, headers included, in the order shown. */
  crossItems: DragPosition<Item>[];
  /** Ids of the headers above the old and the new place; null without one. */
  curGroup: string | null;
  targetGroup: string | null;
  placement: DropPlacement<Item> | null;
}

type Positions<Item> = readonly DragPosition<Item>[];

const isHeader = ({ type }: DragPosition) => type === 'header';

/** null where nothing moves. Nothing can be dropped on an ignored row, and such rows count nowhere. */
export function sortHomeTasks<Item>(
  rows: Positions<Item>,
  from: number,
  to: number,
): DropSortResult<Item> | null {
  const draggerItem = rows[from];
  const target = rows[to];
  if (from === to || !draggerItem || draggerItem.isIgnore || !target || target.isIgnore) return null;
  const isUpper = from > to;
  const present = (part: Positions<Item>) => part.filter(({ isIgnore }) => !isIgnore);
  // Going up, the row lands above the row at `to`; going down, below it. A header there counts accordingly.
  const groupAt = (index: number) =>
    present(rows.slice(0, isUpper ? index : index + 1)).findLast(isHeader)?.id ?? null;
  return {
    isUpper,
    draggerItem,
    crossItems: present(isUpper ? rows.slice(to, from) : rows.slice(from + 1, to + 1)),
    curGroup: groupAt(from),
    targetGroup: groupAt(to),
    placement: getDropPlacement(rows.map(withoutSection), from, to),
  };
}

const withoutSection = <Item>({ type, data, isIgnore }: DragPosition<Item>) =>
  type === 'header' ? { type, isIgnore } : { type, data, isIgnore };
