// A long press on a task of a sectioned list lifts it. Only the start and the drop go through React.
import { useRef, useState, type RefObject } from 'react';
import { flushSync } from 'react-dom';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import type { DragPosition, RowPosition } from '#tasklist/drag/DragPosition.ts';
import type { Drop } from './sectionSlots.ts';
import { SteppingRows } from './SteppingRows.ts';
import { TaskDrag } from './TaskDrag.ts';

interface TaskDragOptions<Item, Section> {
  scroller: RefObject<HTMLElement | null>;
  /** The copy of the dragged row, there while `lifted` is. */
  floating: RefObject<HTMLElement | null>;
  positions: readonly DragPosition<Item, Section>[];
  bottomInset: number;
  /** `shown` is the list in which the drop was made. */
  onDrop: (shown: readonly DragPosition<Item, Section>[], drop: Drop) => void;
}

interface ShownList<Item, Section> {
  /** During a drag the list stays as it was. */
  shown: readonly DragPosition<Item, Section>[];
  lifted: RowPosition<Item> | null;
}

/** Milliseconds. */
const LONG_PRESS = 420;

export function useTaskDrag<Item, Section>({
  scroller,
  floating,
  positions,
  bottomInset,
  onDrop,
}: TaskDragOptions<Item, Section>): ShownList<Item, Section> & { rows: SteppingRows } {
  const [rows] = useState(() => new SteppingRows());
  const [frozen, setFrozen] = useState<ShownList<Item, Section> | null>(null);
  const drag = useRef<TaskDrag>(null);

  usePan(scroller, {
    hold: LONG_PRESS,
    onStart({ y }, down) {
      const key = (down.target as Element).closest<HTMLElement>('[data-key]')?.dataset.key;
      const lifted = positions.find((position) => position.key === key);
      if (lifted?.type !== 'task') return false;
      if (lifted.isIgnore) {
        showToastError({ text1: '提示', text2: '任务已完成，不能修改顺序' });
        return true;
      }
      flushSync(() => setFrozen({ shown: positions, lifted }));
      drag.current = new TaskDrag({
        rows,
        scroller: scroller.current!,
        floating: floating.current!,
        positions,
        lifted,
        fingerY: y,
        bottomInset,
      });
      return true;
    },
    onMove: ({ y }) => drag.current?.follow(y),
    onEnd(_, released) {
      const drop = drag.current?.end();
      drag.current = null;
      setFrozen(null);
      if (released && drop && drop.from !== drop.to) onDrop(frozen!.shown, drop);
    },
  });
  return { rows, ...(frozen ?? { shown: positions, lifted: null }) };
}
