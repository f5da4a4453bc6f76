// A long press on a row of a list lifts it. Only the start and the drop go through React.
import { useRef, useState, type RefObject } from 'react';
import { flushSync } from 'react-dom';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import type { DragPosition, RowPosition } from './DragPosition.ts';
import type { Drop } from './dropSlot.ts';
import { RowDrag, type RoomMaker } from './RowDrag.ts';

interface RowDragOptions<Item, Section> {
  scroller: RefObject<HTMLElement | null>;
  /** The copy of the dragged row, there while `lifted` is. */
  floating: RefObject<HTMLElement | null>;
  /** Each row has an element with its key as `data-key`. */
  positions: readonly DragPosition<Item, Section>[];
  /** Milliseconds that the finger must rest. */
  hold: number;
  bottomInset: number;
  room: RoomMaker;
  /** `shown` is the list in which the drop was made. */
  onDrop: (shown: readonly DragPosition<Item, Section>[], drop: Drop) => void;
}

interface ShownList<Item, Section> {
  /** During a drag the list stays as it was. */
  shown: readonly DragPosition<Item, Section>[];
  lifted: RowPosition<Item> | null;
}

export function useRowDrag<Item, Section>({
  scroller,
  floating,
  positions,
  hold,
  bottomInset,
  room,
  onDrop,
}: RowDragOptions<Item, Section>): ShownList<Item, Section> {
  const [frozen, setFrozen] = useState<ShownList<Item, Section> | null>(null);
  const drag = useRef<RowDrag>(null);

  usePan(scroller, {
    hold,
    onStart({ y }, down) {
      const key = (down.target as Element).closest<HTMLElement>('[data-key]')?.dataset.key;
      const lifted = positions.find((position) => position.key === key);
      if (lifted?.type !== 'task') return false;
      if (lifted.isIgnore) {
        showToastError({ text1: '提示', text2: '任务已完成，不能修改顺序' });
        return true;
      }
      flushSync(() => setFrozen({ shown: positions, lifted }));
      drag.current = new RowDrag({
        room,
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
  return frozen ?? { shown: positions, lifted: null };
}
