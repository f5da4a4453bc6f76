// Several short lists of tasks that share one drag, such as the days of a week: a row can be carried from one to another.
// Only the lift and the drop go through React.
import { createContext, use, useMemo, useRef, useState, type ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { usePan } from '#platform/screen/gestures/usePan.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import type { RowPosition } from './DragPosition.ts';
import { findDropIn } from './dropSlot.ts';
import { ListsDrag, type DragList } from './ListsDrag.ts';
import css from './WeekDragContainer.module.css';

export type TaskPosition = RowPosition<ShownTask>;

export interface DragFinishResult {
  /** The list that the row comes from, as it is now. */
  rows: readonly TaskPosition[];
  startIndex: number;
  /** -1 in another list. */
  endIndex: number;
  /** The numbers of the two lists; the same one twice for a new place in the own list. */
  barrierIndex: number;
  endBarrierIndex: number;
}

interface WeekDragContainerProps {
  /** Draws the copy of a row that follows the finger. */
  renderFloating: (task: ShownTask) => ReactNode;
  /** Writes a drop that changes something. */
  onDragFinished: (result: DragFinishResult) => void;
  className?: string;
  children: ReactNode;
}

type TaskList = DragList<TaskPosition>;

interface Lifted {
  barrierIndex: number;
  row: TaskPosition;
  /** During a drag all lists stay as they were. */
  shown: ReadonlyMap<number, readonly TaskPosition[]>;
}

interface WeekDragArea {
  /** What is on show, by number. */
  lists: Map<number, TaskList>;
  lifted: Lifted | null;
}

const WeekDragContext = createContext<WeekDragArea | null>(null);

/** For the lists of the container. */
export function useWeekDragContext(): WeekDragArea {
  const area = use(WeekDragContext);
  if (!area) throw new Error('A WeekTaskList must stand in a WeekDragContainer');
  return area;
}

/** Milliseconds. */
const LONG_PRESS = 500;

export function WeekDragContainer({
  renderFloating,
  onDragFinished,
  className = '',
  children,
}: WeekDragContainerProps) {
  const area = useRef<HTMLDivElement>(null);
  const floating = useRef<HTMLDivElement>(null);
  const drag = useRef<ListsDrag>(null);
  const [lists] = useState(() => new Map<number, TaskList>());
  const [lifted, setLifted] = useState<Lifted | null>(null);

  usePan(area, {
    hold: LONG_PRESS,
    onStart(finger, down) {
      const found = findRow(lists, down.target as Element);
      if (!found) return false;
      if (found.row.isIgnore) {
        showToastError({ text1: '提示', text2: '任务已完成，不能修改顺序' });
        return true;
      }
      const shown = new Map(Array.from(lists, ([index, { positions }]) => [index, positions]));
      flushSync(() => setLifted({ ...found, shown }));
      const { barrierIndex, row } = found;
      drag.current = new ListsDrag({ lists, barrierIndex, lifted: row, floating: floating.current!, finger });
      return true;
    },
    onMove: (finger) => drag.current?.follow(finger),
    onEnd(_, released) {
      const drop = drag.current?.end();
      drag.current = null;
      setLifted(null);
      const result = released && drop ? findResult(lists, lifted!, drop) : null;
      if (result) onDragFinished(result);
    },
  });

  return (
    <div ref={area} className={`${css.area} ${className}`}>
      <WeekDragContext value={useMemo(() => ({ lists, lifted }), [lists, lifted])}>
        {children}
      </WeekDragContext>
      {lifted && (
        <div ref={floating} className={css.floating} style={{ height: lifted.row.height }} inert>
          {renderFloating(lifted.row.data)}
        </div>
      )}
    </div>
  );
}

function findRow(lists: ReadonlyMap<number, TaskList>, touched: Element): Omit<Lifted, 'shown'> | null {
  const key = touched.closest<HTMLElement>('[data-key]')?.dataset.key;
  for (const [barrierIndex, { scroller, positions }] of lists) {
    const row = scroller.contains(touched) && positions.find((position) => position.key === key);
    if (row) return { barrierIndex, row };
  }
  return null;
}

/** The drop in the lists as a sync may have left them; null when it changes nothing or a row is gone. */
function findResult(
  lists: ReadonlyMap<number, TaskList>,
  { barrierIndex, row, shown }: Lifted,
  { endBarrierIndex, ...drop }: ReturnType<ListsDrag['end']>,
): DragFinishResult | null {
  const rows = lists.get(barrierIndex)?.positions ?? [];
  if (endBarrierIndex !== barrierIndex) {
    const startIndex = rows.findIndex(({ key }) => key === row.key);
    return startIndex < 0 ? null : { rows, startIndex, endIndex: -1, barrierIndex, endBarrierIndex };
  }
  const now = drop.from === drop.to ? null : findDropIn(rows, shown.get(barrierIndex)!, drop);
  return now && { rows, startIndex: now.from, endIndex: now.to, barrierIndex, endBarrierIndex };
}
