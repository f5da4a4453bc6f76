// Where a dragged task may land in a sectioned list: the finger points at a row, whose place the task takes.
import { TASK_HEADER_FINISHED, TASK_HEADER_ISABANDONED } from '#tasks/order/sectionIds.ts';
import { getCenterY, indexAtContentY, type DragPosition } from '#tasklist/drag/DragPosition.ts';

type Positions = readonly DragPosition[];

/** Finished tasks give way to none, and nothing gets above the first header. The nearest row above that may, else below. */
export function snapDropIndex(positions: Positions, index: number, from: number): number {
  const highest = positions[0]!.type === 'header' ? 1 : 0;
  for (let place = index; place >= highest; place -= 1) if (!positions[place]!.isIgnore) return place;
  const below = positions.findIndex(({ isIgnore }, place) => place > index && !isIgnore);
  return below < 0 ? from : below;
}

/**
 * The place that a task from `from` takes with the finger at `y` in the content. It is finished or given up only on purpose:
 * not before the finger has passed the middle of such a header, and not below the list, where it becomes the last open one.
 */
export function dropIndexAtContentY(positions: Positions, y: number, from: number): number {
  const last = positions.at(-1)!;
  if (y > last.top + last.height) {
    return positions.findLastIndex(({ type, isIgnore }) => type === 'task' && !isIgnore);
  }
  const index = indexAtContentY(positions, y);
  const pointed = positions[index]!;
  const isShort = closingHeaders.has(pointed.key) && y < getCenterY(pointed);
  return snapDropIndex(positions, isShort ? index - 1 : index, from);
}

const closingHeaders = new Set([TASK_HEADER_FINISHED, TASK_HEADER_ISABANDONED]);
